// What is told of the lake, of the fisherman who sells tackle there, and of fish in the kitchen.
#pragma once

namespace FlavorCopy {

inline constexpr const char* STATION =
    "湖岸边那艘游船沉了一半。水里的鲫鱼、鲤鱼、草鱼照常觅食，鲶鱼伏在泥底，鳜鱼守着石缝。"
    "除了没人来，什么都没变。";
inline constexpr const char* HAN =
    "湖湾码头的常驻老哥，性格谨慎，做什么都留一手。你要是空手回来，"
    "他会说一句「水边坐了一天，收获还没蚊子多」，然后递你一根绳。";
inline constexpr const char* FISH_MEAT =
    "所有好菜的第一步，也是最朴素的一步。生吃不行，熟吃很香，就看你舍得放多少盐。";

}  // namespace FlavorCopy
