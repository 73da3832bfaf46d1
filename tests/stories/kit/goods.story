# A thing comes to lie as it is held: here by its right cell.
drag Floor[1,0] Floor[3,0]
see "放好了。"
tap Floor[2,0]
see "撬棍在 2,0。"
tap Floor[4,0]
see "4,0 是空的。"
shot goods

# Outside every grid it is not let go.
drag Floor[2,0] Said
see "没有放下，物品仍在原位。"
tap Floor[2,0]
see "撬棍在 2,0。"

# A stack joins its like, a thing goes into the bag and into a box.
drag Floor[5,0] Floor[6,0]
tap Floor[5,0]
see "5,0 是空的。"
drag Floor[2,0] Bag[4,1]
tap Bag[5,1]
see "撬棍在 4,1。"

# Carried to the lower edge, the list comes along, and the drop lands under the finger.
no Floor[9,11]
drag Bag[5,1] Floor[4,5] 3
tap Floor[3,11]
see "撬棍在 3,11。"
see Floor[9,11]
shot carried
