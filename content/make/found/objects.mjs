// Glossy things: content/object/NAME.webp, 128 px, the ones in "large" 256 px.
// The set draws each of them with much air around; here they fill their picture, so that a row of them looks even.
import { emptyFolder, fluent, sharp, table, writePicture } from './tools.mjs';

// name in the game, code points; "large" for what is shown big or flies across the table,
// "blue" for what the set paints so dark that it would vanish on the felt
const objects = table(`
    # what a player owns
    coin 1fa99 large
    gem 1f48e large
    key 1f511 large
    key-old 1f5dd
    energy 26a1 large
    ticket 1f3ab
    tickets 1f39f large
    money-bag 1f4b0 large
    money-wings 1f4b8
    banknote 1f4b5
    credit-card 1f4b3
    purse 1f45b
    piggy 1f437 large
    pig 1f416 large
    gift 1f381 large
    red-envelope 1f9e7 large
    shopping-bags 1f6cd
    cart 1f6d2
    package 1f4e6
    ring 1f48d
    puzzle-piece 1f9e9 large

    # winning
    trophy 1f3c6 large
    crown 1f451 large
    medal 1f3c5
    medal-gold 1f947 large
    medal-silver 1f948
    medal-bronze 1f949
    medal-military 1f396
    ribbon 1f380
    rosette 1f3f5
    star 2b50 large
    star-glowing 1f31f
    star-shooting 1f320
    sparkles 2728
    hundred 1f4af
    flag-finish 1f3c1
    flag-red 1f6a9
    clover 1f340
    magnet 1f9f2
    slot-machine 1f3b0
    dice 1f3b2
    cards 1f3b4
    joker 1f0cf
    chess-pawn 265f
    eight-ball 1f3b1
    crystal-ball 1f52e large
    magic-wand 1fa84

    # tasks, time and news
    scroll 1f4dc large
    calendar 1f4c5
    calendar-tear-off 1f4c6
    notepad 1f5d2
    clipboard 1f4cb
    memo 1f4dd
    book 1f4d6
    book-closed 1f4d5
    books 1f4da
    newspaper 1f4f0
    bell 1f514
    bell-off 1f515
    megaphone 1f4e3
    loudspeaker 1f4e2
    mail 2709
    mail-arrived 1f4e9
    mail-love 1f48c
    mailbox 1f4eb
    inbox 1f4e5
    hourglass 23f3
    hourglass-done 231b
    alarm-clock 23f0 large
    stopwatch 23f1
    speech 1f4ac large
    chart 1f4ca
    chart-up 1f4c8
    chart-down 1f4c9
    bulb 1f4a1
    telescope 1f52d
    magnifier 1f50d
    target 1f3af
    map 1f5fa
    compass 1f9ed
    globe 1f30f

    # people and places
    friends 1f465 blue
    person 1f464 blue
    handshake 1f91d
    house 1f3e0 large
    castle 1f3f0
    bank 1f3e6
    shop 1f3ea
    stadium 1f3df
    tent 1f3aa
    ferris-wheel 1f3a1 large
    city 1f3d9

    # tools, locks and care
    lock 1f512
    unlock 1f513
    lock-key 1f510
    shield 1f6e1 large
    sword 1f5e1
    swords 2694 large
    hammer 1f528
    wrench 1f527
    tools 1f6e0
    toolbox 1f9f0
    gear 2699
    warning 26a0
    stop-sign 1f6d1
    no-entry 26d4
    check 2705
    cross 274c
    question 2753
    trash 1f5d1
    broom 1f9f9
    police-light 1f6a8
    bandage 1fa79
    phone 1f4f1
    laptop 1f4bb
    camera 1f4f7
    picture 1f5bc
    headphones 1f3a7
    microphone 1f3a4
    guitar 1f3b8
    drum 1f941
    gamepad 1f3ae
    joystick 1f579
    robot 1f916
    label 1f3f7
    link 1f517
    battery 1f50b
    satellite 1f4e1
    scales 2696
    graduation-cap 1f393
    top-hat 1f3a9
    sunglasses 1f576

    # feasts and seasons
    fire 1f525 large
    firecracker 1f9e8
    fireworks 1f386
    confetti-ball 1f38a
    party 1f389 large
    balloon 1f388
    cake 1f382
    lantern 1f3ee large
    christmas-tree 1f384
    pumpkin 1f383
    snowflake 2744
    snowman 26c4
    sun 2600 large
    moon 1f319
    moon-cake 1f96e
    rainbow 1f308
    umbrella-beach 1f3d6
    cherry-blossom 1f338
    sunflower 1f33b
    hibiscus 1f33a
    tulip 1f337
    lotus 1fab7 large
    bouquet 1f490
    palm-tree 1f334 large
    seedling 1f331
    rocket 1f680
    teddy-bear 1f9f8
    dragon 1f432 large

    # food and drink
    coffee 2615
    tea 1f375
    bubble-tea 1f9cb large
    beer 1f37b
    cocktail 1f379
    champagne 1f37e
    noodles 1f35c large
    rice 1f35a
    pizza 1f355
    ice-cream 1f366
    watermelon 1f349
    mango 1f96d
    banana 1f34c
    strawberry 1f353

    # thrown across the table
    knife 1f52a large
    tomato 1f345 large
    poop 1f4a9 large
    egg 1f95a large
    egg-fried 1f373
    bomb 1f4a3 large
    kiss 1f48b large
    corn 1f33d large
    sandal 1fa74 large
    rose 1f339 large
    applause 1f44f large
    bun 1f95f large
    heart 2764 large
    broken-heart 1f494
    ice 1f9ca
    brick 1f9f1
    water 1f4a6
    boom 1f4a5 large
    hand 1f590
    punch 1f44a
    boot 1f462
    fish 1f41f
    chicken 1f414 large
    duck 1f986 large
    thumbs-up 1f44d
    thumbs-down 1f44e
    dizzy 1f4ab
    bucket 1faa3
`);

/** Lifts black to blue and keeps the shine. */
const blue = async (picture) => sharp(await picture.png().toBuffer()).linear([2, 2, 2, 1], [50, 110, 190, 0]);

// Comes before the loop, because the loop fills this same folder; run afterwards it would meet the
// new pictures. An object taken out of the table is not drawn again, so its name must no longer be
// used by the game.
emptyFolder('object');
// Everything after the code points is gathered in marks, so a row may carry none, one or both
// marks in either order; a row without any gets an empty list. The name becomes the file name, so
// it has to be unique: of two rows with the same name the later would overwrite the earlier. Two
// names may share the same code points.
for (const [name, codePoints, ...marks] of objects) {
    // The mark decides the size before the picture is made, so a large one is not blown up from
    // the small one: coin gets 256 px, ring 128 px. Any other word in that place is passed over
    // without an error, and a misspelt "large" would give 128 px.
    const picture = await fluent(codePoints, marks.includes('large') ? 256 : 128);
    // blue doubles each colour value and adds 50, 110 and 190 to red, green and blue, cut off at
    // 255. Black becomes (50, 110, 190), a grey of 40 becomes (130, 190, 255), and white stays
    // white, which is how the shine survives. Alpha is multiplied by 1 with nothing added, so the
    // outline keeps its soft edge; the four numbers need a picture with an alpha channel. The
    // picture is rendered to PNG first, so that the change works on finished pixels.
    await writePicture(`object/${name}.webp`, marks.includes('blue') ? await blue(picture) : picture);
}
// Reached only when every picture has been written, since a failing await in the loop ends the
// script before it.
console.log(`${objects.length} objects`);
