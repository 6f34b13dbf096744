/**
 * Item icons, one per line: item id, drawing, rotation of its hue in degrees, small sign on top. An item without a line uses the
 * line of its first three digits (`602`), if there is one. Pets and their fragments show the creature.
 */
export const itemArt = `
1 | noto:coin
2 | noto:gem-stone
3 | noto:glowing-star
4 | noto:crown | 250
5 | noto:glowing-star | 150
6 | noto:coin | 60 | gi:butterfly
7 | noto:coin | 150 | gi:shop
8 | noto:coin | 90 | gi:oak-leaf
9 | noto:cherry-blossom
10 | noto:coin | 180 | gi:castle
11 | noto:coin | 310 | gi:trophy
12 | noto:coin | 200 | gi:linked-rings
13 | noto:coin | 240 | gi:greek-temple
14 | noto:coin | 270 | gi:clover
15 | noto:coin | 340 | gi:chest
16 | noto:ticket | 160
17 | noto:ticket | 40
18 | noto:ticket | 280
20 | noto:ticket | 220
21 | noto:ticket | 90
25 | noto:battery
27 | noto:key
28 | noto:old-key | 170
29 | noto:old-key
31 | noto:coin | 70 | gi:sprout
32 | noto:green-book
33 | noto:orange-book
34 | noto:admission-tickets
35 | noto:admission-tickets | 180
201101 | noto:gem-stone | 290 | gi:frog
201102 | noto:gem-stone | 170 | gi:flame
201103 | noto:gem-stone | 20 | gi:turtle
204001 | noto:scroll
204002 | noto:sparkles
204003 | noto:star
204004 | noto:herb
204005 | noto:test-tube
204006 | noto:test-tube | 160
204007 | noto:candy
9204007 | noto:lollipop
204008 | noto:bubbles
204009 | noto:crystal-ball
204010 | noto:rock
204011 | noto:brick
204012 | noto:dizzy
204100 | noto:gear
204101 | noto:ticket | 0
205010 | noto:red-apple
205011 | noto:tangerine
205012 | noto:kiwi-fruit
205013 | noto:grapes
205014 | noto:blueberries
205015 | noto:lemon
205023 | noto:strawberry
205031 | noto:fish
205032 | noto:honey-pot
205033 | noto:rice-ball
206001 | noto:sparkle | 180
206002 | noto:glowing-star | 180
206003 | noto:crescent-moon
206004 | noto:sun
207001 | noto:seedling | 0 | noto:red-apple
207002 | noto:seedling | 0 | noto:tangerine
207003 | noto:seedling | 0 | noto:kiwi-fruit
207004 | noto:seedling | 0 | noto:grapes
207005 | noto:seedling | 0 | noto:blueberries
207006 | noto:seedling | 0 | noto:lemon
207007 | noto:seedling | 0 | noto:strawberry
303 | noto:puzzle-piece
301207 | noto:puzzle-piece | 60
307 | noto:puzzle-piece | 280
401001 | noto:knot
401002 | noto:spiral-shell
401003 | noto:nazar-amulet
401004 | noto:bell
401005 | noto:boxing-glove
401006 | noto:beetle
401007 | noto:high-voltage
401008 | noto:shield
401009 | noto:crown
401010 | noto:blue-heart
401011 | noto:feather
401012 | noto:ribbon | 200
602 | noto:wrapped-gift
602001 | noto:wrapped-gift
602002 | noto:handbag
602003 | noto:wrapped-gift | 120
602004 | noto:basket
602005 | noto:package
602006 | noto:money-bag | 120
605001 | noto:identification-card
605002 | noto:loudspeaker
871 | noto:framed-picture
872 | noto:framed-picture
879 | noto:framed-picture
881 | noto:boy
882 | noto:girl
`;

/** Colours of the balls. Key: item id. */
export const balls: Record<number, [shell: string, dark: string, band: string]> = {
  201001: ['#e98a6a', '#a8513c', '#fff6e2'],
  201002: ['#63b1e4', '#3a7cb4', '#fdf3dc'],
  201003: ['#b58be6', '#7c52b4', '#ffe39a'],
  201004: ['#f8b64a', '#cf7f1f', '#ffffff'],
};
