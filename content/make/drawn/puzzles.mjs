// The pictures of the puzzle event: whole scenes out of what the game has. Each of their 7 by 5 square fields shows something that no other does.
import { pathToFileURL } from 'node:url';
import { embed, gradient, load, radial, save, sharp } from './tools.mjs';

/**
 * Fields of 200 by 200. The scenes place their things by plain numbers in these units, so a change
 * here would not move them.
 */
const width = 1400, height = 1000;
/**
 * import() wants a URL for an absolute path, as a Windows path with its drive letter would be
 * refused.
 */
const library = (name) => import(pathToFileURL(load.resolve(name)));
/**
 * The style is kept as a whole module, which is the form createAvatar takes it in.
 */
const [{ createAvatar }, toonHead] = await Promise.all([library('@dicebear/core'), library('@dicebear/toon-head')]);
const list = (count, draw) => Array.from({ length: count }, (_, i) => draw(i)).join('');

/** Stands on the middle of its lower edge, with a shadow on the ground unless it hangs or flies. */
async function thing(address, tall, x, y, { turn = 0, flip = false, flat = 1, shadow = 0.4, filter = '' } = {}) {
    const { data, ratio } = await embed(address);
    const wide = tall * ratio;
    // The transform works from the right: the picture turns about its own middle, is then
    // flattened or mirrored, and is moved last. So a turned card with flat 0.8 is squashed along
    // the height of the scene, as if lying on a table, and flip also reverses the turn. The shadow
    // stays outside the group and keeps its shape; its blur, and any filter given by name, must be
    // defined in the scene. A shadow of 0 leaves the ellipse out.
    return `${shadow ? `<ellipse cx="${x}" cy="${y - tall * 0.03}" rx="${wide * 0.5}" ry="${Math.max(6, wide * 0.11)}" opacity="${shadow}" filter="url(#soft)"/>` : ''}
        <g transform="translate(${x} ${y}) scale(${flip ? -1 : 1} ${flat}) rotate(${turn} 0 ${-tall / 2})"><image href="${data}" x="${-wide / 2}" y="${-tall}" width="${wide}" height="${tall}" ${filter && `filter="url(#${filter})"`}/></g>`;
}

/** Several of them, from the back to the front. */
const things = async (...all) => (await Promise.all(all.map((one) => thing(...one)))).join('');

/** A player without a ground, from the chest up. */
async function player(tall, x, y, look) {
    // The library picks from a list for each option, so a list of one fixes the choice. Hair at
    // the back and beard also hang on a probability, which is 100 if the look names them and 0 if
    // not. The look is spread last and could replace the eyebrows.
    const svg = createAvatar(toonHead, {
        rearHairProbability: look.rearHair ? 100 : 0, beardProbability: look.beard ? 100 : 0, eyebrows: ['happy'], ...Object.fromEntries(Object.entries(look).map(([key, value]) => [key, [value]])),
    }).toString();
    // Twice the usual density, so the drawing is rendered larger before it is brought to 600. A
    // player 322 tall takes up 483 pixels in the scene as rendered, so 600 is enough.
    const data = await sharp(Buffer.from(svg), { density: 72 * 2 }).resize(600, 600).png().toBuffer();
    // Like thing, x is the middle and y the lower edge.
    return `<image href="data:image/png;base64,${data.toString('base64')}" x="${x - tall / 2}" y="${y - tall}" width="${tall}" height="${tall}"/>`;
}

/**
 * Goes inside the defs of each scene, which must not use these ids again for something else. The
 * gradient edge is clear up to 0.62 and darkens from there, to be laid over a finished scene.
 */
const shared = `${gradient('gold', ['#fff3b0', '#ffcf4a', '#b8640a'])}${gradient('wood', ['#d98a45', '#9a5423', '#5c2a10'])}
    ${radial('glow', [['#fff2c0', 0, 0.95], ['#ffd070', 0.35, 0.4], ['#ffb040', 1, 0]])}${radial('edge', [['#000', 0.62, 0], ['#000', 1, 0.42]], 0.5, 0.5, 0.75)}
    <filter id="soft" x="-1" y="-1" width="3" height="3"><feGaussianBlur stdDeviation="7"/></filter><filter id="far"><feGaussianBlur stdDeviation="1.6"/></filter>`;
/**
 * The stroke is switched off because a firework draws its glow inside a group with a coloured
 * stroke, which would otherwise ring it.
 */
const glow = (x, y, r, strength = 1) => `<circle cx="${x}" cy="${y}" r="${r}" fill="url(#glow)" stroke="none" opacity="${strength}"/>`;

/**
 * The opacity is set on the group, so the places where the circles overlap don't show.
 */
const cloud = (x, y, size, opacity = 0.95) => `<g transform="translate(${x} ${y}) scale(${size})" fill="#fff" opacity="${opacity}"><circle cx="-62" cy="4" r="34"/><circle cx="-14" cy="-20" r="48"/><circle cx="46" cy="-4" r="38"/><rect x="-96" y="2" width="182" height="38" rx="19"/></g>`;

/** An evening at the card table, between the stalls of a night market. */
async function market() {
    // A wire with its bulbs: the same curve twice, the second 6 lower. Dashes of length 0 with
    // round ends become dots 12 across, one every 38 units. The curve hangs down to 64, halfway
    // between the ends at 18 and the pull of the control point at 110.
    const string = (from, to) => `<path d="M${from} 18Q${(from + to) / 2} 110 ${to} 18" fill="none" stroke="#2a1240" stroke-width="5"/><path d="M${from} 18Q${(from + to) / 2} 110 ${to} 18" transform="translate(0 6)" fill="none" stroke="#ffe08a" stroke-width="12" stroke-linecap="round" stroke-dasharray="0 38"/>`;
    // Fourteen rays, every other one cut to 0.72. At r = 92 a long ray runs from 27.6 to 73.6 with
    // its spark at 92; a short one ends at 53 with its spark at about 66.
    const firework = (x, y, r, colour) => `<g transform="translate(${x} ${y})" stroke="${colour}" stroke-width="6" stroke-linecap="round">${glow(0, 0, r * 1.1, 0.35)}${list(14, (i) => {
        const a = i * Math.PI / 7, k = i % 2 ? 0.72 : 1;
        return `<path d="M${r * 0.3 * Math.cos(a)} ${r * 0.3 * Math.sin(a)}L${r * 0.8 * k * Math.cos(a)} ${r * 0.8 * k * Math.sin(a)}"/><circle cx="${r * k * Math.cos(a)}" cy="${r * k * Math.sin(a)}" r="3" fill="#fff"/>`;
    })}</g>`;
    // Four rows of windows, with as many columns as fit: 190 wide gives 4 columns and 16 windows,
    // 150 gives 3 and 12. Which are lit follows from number and place, not from chance, so the
    // picture comes out the same each time. About three in five are lit; a negative sum, as in the
    // house at -30, has a remainder of 0 or less and counts as lit too.
    const house = (x, wide, top, colour) => `<path d="M${x} 560V${top}l${wide / 2} -50l${wide / 2} 50V560z" fill="${colour}"/>${list(Math.floor(wide / 44) * 4, (i) => {
        const across = Math.floor(wide / 44), lit = (i * 7 + x) % 5 < 3;
        return `<rect x="${x + 16 + (i % across) * 42}" y="${top + 18 + Math.floor(i / across) * 46}" width="22" height="28" rx="3" fill="${lit ? '#ffd27a' : '#2a1450'}" opacity="${lit ? 0.95 : 0.6}"/>`;
    })}`;
    // Six strips of awning in two colours by turns, each ending in a round flap. The shelf runs
    // from 486 to 500, and the goods in the scene are set down at about 490 to stand on it. The
    // light inside needs the gradient lamp, which this scene defines itself.
    const stall = (x, wide, colours) => `<rect x="${x + 10}" y="380" width="${wide - 20}" height="260" fill="#3c1c38"/><rect x="${x + 10}" y="380" width="${wide - 20}" height="260" fill="url(#lamp)"/>
        ${list(6, (i) => `<path d="M${x + i * wide / 6} 320h${wide / 6}v70a${wide / 12} 20 0 0 1 ${-wide / 6} 0z" fill="${colours[i % 2]}"/>`)}<path d="M${x} 320h${wide}v12h${-wide}z" fill="#000" opacity="0.18"/>
        <rect x="${x + 10}" y="486" width="${wide - 20}" height="14" fill="url(#wood)"/>`;
    const hand = ['3S', '4D', '5H', '6C', '7D', '8S', '9H', '10C', 'JD', 'QS', 'KH', 'AC', '2H'];
    // A fan about the seventh card, which stands upright at 701 with its lower edge at 1046. The
    // outer ones are turned by 14.4 degrees and sit 54 lower, at 1100, so the hand runs out of the
    // picture below. Promise.all keeps the order, so each card covers part of the one to its left.
    const cards = await Promise.all(hand.map((name, i) => thing(`card/${name}`, 232, 398 + i * 50.5, 1046 + (i - 6) ** 2 * 1.5, { turn: (i - 6) * 2.4, shadow: 0 })));
    // Flattened to 0.8 to lie on the felt, while the hand faces the viewer.
    const laid = await things(['card/8D', 112, 640, 812, { turn: -8, flat: 0.8 }], ['card/8C', 112, 700, 806, { turn: 1, flat: 0.8 }], ['card/8H', 112, 760, 812, { turn: 9, flat: 0.8 }]);
    const skin = ['ffdcc2', 'e3ac86', 'f1c3a5', 'ffdcc2'];
    // Kept as a list and not joined, because the mascot is drawn between the second and the third.
    // At the middle of each player the lower edge is a little below the rim of the table there,
    // 716 against about 701 for the first, so the table drawn later hides where the body ends.
    const people = await Promise.all([
        player(322, 232, 716, { skinColor: skin[0], hair: 'bun', rearHair: 'longStraight', hairColor: '1d1a1a', eyes: 'happy', mouth: 'laugh', clothes: 'turtleNeck', clothesColor: 'ec4899' }),
        player(322, 522, 684, { skinColor: skin[1], hair: 'spiky', hairColor: '2c1b18', eyes: 'wide', mouth: 'smile', beard: 'chinMoustache', clothes: 'openJacket', clothesColor: '0b6fb6' }),
        player(322, 1172, 716, { skinColor: skin[3], hair: 'undercut', hairColor: 'a55728', eyes: 'wink', mouth: 'laugh', clothes: 'shirt', clothesColor: 'eab308' }),
    ]);
    // What is written later covers what came before, so the order is the depth: sky, houses,
    // stalls, players, table, dishes, hand, and the darkened edge over everything. An await inside
    // the text holds its place in that order. The stars are scattered by remainders, the same in
    // each run: number 4 lands at 188, 32. The glows come before the lanterns so that the light
    // lies behind them.
    return `<defs>${shared}${gradient('sky', ['#140b45', '#43207e', '#b1468f', '#ff9c6a'])}${gradient('lamp', [['#ffd27a', 0, 0.75], ['#ff9c4a', 0.5, 0.35], ['#ff9c4a', 1, 0.08]])}${radial('felt', ['#2fae78', '#14724c', '#0a4a32'], 0.5, 0.3, 0.7)}</defs>
        <rect width="${width}" height="${height}" fill="url(#sky)" /><rect y="560" width="${width}" height="440" fill="#2a1240"/>
        ${list(46, (i) => `<circle cx="${(i * 397) % 1400}" cy="${(i * 173) % 330}" r="${1.5 + i % 3}" fill="#fff" opacity="${0.4 + (i % 4) * 0.15}"/>`)}
        ${glow(1070, 108, 210, 0.7)}<circle cx="1070" cy="108" r="66" fill="#fff3c8"/><circle cx="1048" cy="92" r="13" fill="#e9d79b"/><circle cx="1090" cy="124" r="18" fill="#e9d79b"/><circle cx="1086" cy="78" r="8" fill="#e9d79b"/>
        ${firework(300, 118, 92, '#ffd75a')}${firework(510, 84, 62, '#ff8fc0')}${firework(842, 96, 74, '#8fe3ff')}
        <g filter="url(#far)">${house(-30, 190, 270, '#3d1d6e')}${house(388, 150, 250, '#4a2480')}${house(700, 190, 232, '#3a1a68')}${house(1010, 160, 262, '#472279')}${house(1240, 190, 226, '#381a66')}</g>
        ${await things(['object/ferris-wheel', 270, 250, 420, { shadow: 0, filter: 'far' }])}
        ${stall(-40, 350, ['#e0395a', '#fff1dc'])}${stall(370, 300, ['#1fa89a', '#fff1dc'])}${stall(730, 300, ['#f0a01e', '#fff1dc'])}${stall(1080, 360, ['#7c4fe0', '#fff1dc'])}
        ${await things(
            ['object/watermelon', 76, 46, 490], ['object/teddy-bear', 92, 392, 488], ['object/mango', 64, 630, 490], ['object/strawberry', 64, 1016, 490], ['object/balloon', 150, 1062, 470, { shadow: 0 }], ['object/corn', 78, 1338, 490], ['object/drum', 74, 352, 490])}
        ${string(-20, 475)}${string(475, 945)}${string(945, 1420)}
        ${glow(110, 130, 120, 0.7)}${glow(680, 140, 120, 0.7)}${glow(1250, 140, 130, 0.7)}
        ${await things(['object/lantern', 140, 110, 184, { shadow: 0 }], ['object/lantern', 124, 690, 190, { shadow: 0 }], ['object/lantern', 150, 1252, 196, { shadow: 0 }])}
        ${people[0]}${people[1]}${await thing('ui/mascot', 350, 850, 742, { shadow: 0 })}${people[2]}
        <ellipse cx="700" cy="930" rx="850" ry="286" fill="#1a0a10" opacity="0.5" filter="url(#soft)"/>
        <ellipse cx="700" cy="930" rx="836" ry="276" fill="url(#wood)"/><ellipse cx="700" cy="934" rx="800" ry="252" fill="url(#gold)"/><ellipse cx="700" cy="938" rx="792" ry="246" fill="url(#felt)"/>
        <ellipse cx="700" cy="930" rx="560" ry="160" fill="none" stroke="#fff" stroke-opacity="0.2" stroke-width="4"/>
        ${await things(
            ['object/tea', 96, 392, 764], ['ui/coins/2', 96, 528, 800], ['ui/coins/3', 110, 896, 806], ['object/moon-cake', 84, 1024, 766],
            ['object/noodles', 150, 92, 838], ['ui/coins/4', 122, 262, 884], ['object/bubble-tea', 172, 1312, 872], ['ui/gems/3', 118, 1146, 880])}
        ${laid}${await things(['object/gift', 132, 84, 992], ['object/dice', 96, 232, 986, { turn: 12 }], ['ui/piggy', 170, 1306, 1000], ['object/clover', 96, 1176, 984, { turn: -10 }])}${cards.join('')}
        <rect width="${width}" height="${height}" fill="url(#edge)"/>`;
}

/** A morning on the pig farm by the lotus pond. */
async function pond() {
    // From the outer arc to the inner one; each is drawn with a radius 17 smaller than the last.
    const rainbow = ['#ff6b6b', '#ffa94d', '#ffe066', '#69db7c', '#4dabf7', '#9775fa'];
    // A circle with a notch of about 40 degrees, as 0.94 and 0.34 are roughly the cosine and sine
    // of 20. The flag for the long arc makes it go round the leaf and not across the notch.
    // Turning comes before flattening, so all leaves lie on the same water, whichever way their
    // notch points.
    const pad = (x, y, r, turn = 0) => `<g transform="translate(${x} ${y}) scale(1 0.42) rotate(${turn})"><path d="M0 8L${r * 0.94} ${-r * 0.34 + 8}A${r} ${r} 0 1 0 ${r * 0.94} ${r * 0.34 + 8}z" fill="#1d6a3f"/><path d="M0 0L${r * 0.94} ${-r * 0.34}A${r} ${r} 0 1 0 ${r * 0.94} ${r * 0.34}z" fill="#54b95d"/>
        <path d="M0 0L${-r * 0.8} 0M0 0L${-r * 0.5} ${r * 0.6}M0 0L${-r * 0.5} ${-r * 0.6}M0 0L${r * 0.2} ${r * 0.8}M0 0L${r * 0.2} ${-r * 0.8}" stroke="#8fe08a" stroke-width="4" opacity="0.7"/></g>`;
    // The tail is drawn first and disappears behind the kite. Its three bows stand 36 apart, each
    // with a sideways place of its own to follow the bend of the string. The second colour fills
    // two opposite quarters.
    const kite = (x, y, size, a, b, turn) => `<g transform="translate(${x} ${y}) scale(${size}) rotate(${turn})"><path d="M0 78Q30 110 4 140T10 200" fill="none" stroke="${a}" stroke-width="6"/>${list(3, (i) => `<path d="M${[14, 8, 6][i]} ${106 + i * 36}l-18 -9v18l36 -18v18z" fill="${b}"/>`)}
        <path d="M0 -74L54 -10L0 78L-54 -10z" fill="${a}"/><path d="M0 -74L54 -10H0zM0 78V-10H-54z" fill="${b}"/><path d="M0 -74V78M-54 -10H54" stroke="#fff" stroke-width="4"/></g>`;
    // Thirteen stalks counted from the middle, -6 to 6: 1.5 apart at the top and 13 apart at the
    // foot, so the outermost end 78 from the middle, inside the 84 of the stack. Its fill, the
    // gradient straw, is defined by this scene.
    const straw = (x, y) => `<ellipse cx="${x}" cy="${y - 4}" rx="92" ry="18" opacity="0.35" filter="url(#soft)"/><path d="M${x - 84} ${y}Q${x - 78} ${y - 150} ${x} ${y - 196}Q${x + 78} ${y - 150} ${x + 84} ${y}Q${x} ${y + 22} ${x - 84} ${y}z" fill="url(#straw)"/>
        ${list(13, (i) => `<path d="M${x - 4 + (i - 6) * 1.5} ${y - 188}Q${x + (i - 6) * 13} ${y - 130} ${x + (i - 6) * 13} ${y - 4 + (i % 3) * 6}" fill="none" stroke="${i % 2 ? '#fff0a8' : '#b9802a'}" stroke-width="4" opacity="0.7"/>`)}<path d="M${x} ${y - 226}V${y - 180}" stroke="#7a4520" stroke-width="9" stroke-linecap="round"/>`;
    // The feet stand 12 apart and the tips 22, so the blades spread like a fan. The remainder
    // makes their heights uneven without chance: the first is 120 high, the second 157, the third
    // 144.
    const reeds = (x, y, size) => `<g transform="translate(${x} ${y}) scale(${size})" fill="none" stroke-linecap="round">${list(7, (i) => `<path d="M${i * 12 - 36} 0Q${i * 14 - 42} -70 ${i * 22 - 66} ${-120 - (i * 37) % 50}" stroke="${i % 2 ? '#2f8f3f' : '#5cc04f'}" stroke-width="8"/>`)}</g>`;
    // Painted from the back to the front like the market, but without the dark edge. The hills
    // come after the rainbow and cover its feet. The bank is drawn before the water with the same
    // curve 14 higher, and that strip is what remains of it. The sun, 190 tall on 226, has its
    // middle at 131, where the glow behind it is centred. Some lotus flowers come after the reeds
    // at the very end, to stand in front of them; moving them up would put them behind.
    return `<defs>${shared}${gradient('sky', ['#4db4ff', '#a9e2ff', '#fff2cf'])}${gradient('water', ['#7fe0d6', '#2d9fb0', '#12607e'])}${gradient('meadow', ['#b4e86a', '#5fbf52', '#2f8f45'])}${gradient('hill', ['#7fd39a', '#4aa76f'])}${gradient('karst', ['#8ec9d8', '#6fb3b0'])}${gradient('straw', ['#ffe58a', '#e0aa3e', '#b57a24'])}</defs>
        <rect width="${width}" height="${height}" fill="url(#sky)"/>${glow(170, 130, 300)}
        ${rainbow.map((colour, i) => `<path d="M330 470A${430 - i * 17} ${400 - i * 17} 0 0 1 ${1190 - i * 4} 470" transform="translate(${i * 2} ${i * 3})" fill="none" stroke="${colour}" stroke-width="18" opacity="0.62"/>`).join('')}
        <path d="M-20 480V330Q40 180 110 300Q150 370 190 340Q250 190 330 330Q370 400 420 380L460 480zM900 480Q960 250 1040 330Q1090 180 1170 300Q1230 370 1270 250Q1330 150 1420 300V480z" fill="url(#karst)"/>
        <path d="M0 430Q180 330 400 400Q700 250 1010 390Q1200 330 1400 400V620H0z" fill="url(#hill)"/>
        ${list(7, (i) => `<path d="M${590 - i * 34} ${352 + i * 22}Q${700 + i * 6} ${300 + i * 26} ${830 + i * 30} ${354 + i * 21}L${856 + i * 30} ${372 + i * 21}Q${700 + i * 6} ${322 + i * 26} ${566 - i * 34} ${371 + i * 22}z" fill="${i % 2 ? '#9ad86a' : '#e9ef8a'}" stroke="#3f8f55" stroke-width="3"/>`)}
        <path d="M0 520Q300 440 700 510T1400 480V760H0z" fill="url(#meadow)"/>
        ${await things(['object/sun', 190, 160, 226, { shadow: 0 }])}${cloud(440, 92, 1)}${cloud(1040, 70, 0.8)}${cloud(1318, 106, 0.66, 0.9)}${cloud(520, 246, 0.62, 0.85)}
        ${kite(700, 236, 1, '#ff5f7a', '#ffd75a', 18)}${kite(872, 150, 0.86, '#8d5cf0', '#8ff0d0', -22)}${list(3, (i) => `<path d="M${566 + i * 46} ${84 + (i % 2) * 26}q14 -16 24 0q12 -16 26 0" fill="none" stroke="#3b6a86" stroke-width="5" stroke-linecap="round"/>`)}
        ${await things(
            ['object/palm-tree', 330, 1324, 520], ['object/palm-tree', 250, 1000, 488, { flip: true }], ['object/house', 290, 1160, 566], ['object/bucket', 80, 960, 612], ['object/chicken', 92, 1336, 622])}${straw(84, 540)}
        ${await things(['ui/farm/pen', 232, 344, 652, { shadow: 0 }], ['object/pig', 124, 254, 590], ['ui/farm/pig-gold', 124, 436, 596, { flip: true }], ['ui/farm/fence', 108, 344, 668, { shadow: 0 }])}
        ${await things(['object/sunflower', 150, 634, 652], ['object/sunflower', 116, 712, 634], ['object/tulip', 112, 790, 656], ['object/rose', 100, 864, 660])}
        <path d="M-10 690Q180 640 430 684T900 670T1410 690V1010H-10z" fill="#c9a15a"/><path d="M-10 704Q180 654 430 698T900 684T1410 704V1010H-10z" fill="url(#water)"/>
        ${list(34, (i) => `<ellipse cx="${(i * 311) % 1400}" cy="${730 + (i * 83) % 260}" rx="${34 + (i * 13) % 50}" ry="4" fill="#fff" opacity="${0.2 + (i % 3) * 0.1}"/>`)}
        ${[1052, 1210, 1366].map((x) => `<path d="M${x} 740v86" stroke="#6b3818" stroke-width="24" stroke-linecap="round"/>`).join('')}${list(7, (i) => `<path d="M${1016 + i * 60} 690h57l6 66h-60z" fill="url(#wood)" stroke="#5c2a10" stroke-width="3"/>`)}<path d="M1018 756H1410v16H1020z" fill="#5c2a10"/>
        ${pad(120, 812, 96, 20)}${pad(330, 902, 110, 200)}${pad(560, 790, 84, 120)}${pad(720, 934, 124, 20)}${pad(960, 850, 88, 250)}${pad(1170, 944, 112, 160)}${pad(1330, 838, 74, 40)}
        ${await things(
            ['object/lotus', 150, 112, 830], ['object/lotus', 176, 706, 950], ['object/lotus', 110, 1330, 850], ['object/lotus', 120, 566, 800],
            ['object/duck', 150, 360, 806], ['object/duck', 84, 244, 850], ['object/fish', 120, 902, 806, { turn: 78, shadow: 0.25 }], ['object/boot', 100, 1000, 964, { turn: 24, shadow: 0.3 }])}
        <path d="M1096 700Q1010 560 902 546" fill="none" stroke="#7a4520" stroke-width="9" stroke-linecap="round"/><path d="M902 546V696" stroke="#fff" stroke-width="3"/>
        ${await things(['ui/mascot', 320, 1190, 744], ['object/watermelon', 84, 1350, 744])}
        ${reeds(30, 1010, 1.25)}${reeds(1370, 1010, 1.2)}${reeds(500, 1016, 0.85)}
        ${await things(['object/lotus', 130, 330, 930], ['object/lotus', 150, 1176, 970], ['object/cherry-blossom', 56, 850, 930, { turn: 20, shadow: 0.2 }], ['object/hibiscus', 100, 170, 990])}`;
}

/** The dragon's treasure chamber. */
async function treasure() {
    // The gradient lacquer runs across, dark, bright and dark, which makes the flat strip look
    // round. The double chevrons repeat every 90. The pillar reaches down to 760, but the floor is
    // painted later from 700 and covers its foot.
    const pillar = (x) => `<rect x="${x - 52}" y="0" width="104" height="760" fill="url(#lacquer)"/><rect x="${x - 66}" y="80" width="132" height="34" rx="8" fill="url(#gold)"/><rect x="${x - 66}" y="0" width="132" height="30" fill="url(#gold)"/>
        ${list(7, (i) => `<path d="M${x - 52} ${150 + i * 90}l52 -34l52 34M${x - 52} ${166 + i * 90}l52 -34l52 34" fill="none" stroke="#ffcf4a" stroke-width="5" opacity="0.7"/>`)}`;
    // Sixteen points round the middle of the bronze disc at 700, 250. Each is 0.24 radians wide at
    // its foot while they follow at about 0.39, so there is a gap between them. Anyone who moves
    // the disc must move this too, as well as the rays and rings, which repeat the same middle.
    const drum = list(16, (i) => `<path d="M700 250L${700 + 62 * Math.cos(i * Math.PI / 8 - 0.12)} ${250 + 62 * Math.sin(i * Math.PI / 8 - 0.12)}L${700 + 108 * Math.cos(i * Math.PI / 8)} ${250 + 108 * Math.sin(i * Math.PI / 8)}L${700 + 62 * Math.cos(i * Math.PI / 8 + 0.12)} ${250 + 62 * Math.sin(i * Math.PI / 8 + 0.12)}z" fill="#ffe28a"/>`);
    // The rays are 1200 long because the furthest corner is about 1026 from their middle, so their
    // ends stay out of sight. The first heaps of coins lie behind the dragon, and the later ones
    // come after it and bury its feet. The filter jade turns the hue of the right lantern, so one
    // picture gives two different ones. The sparkles use squares in their remainders to avoid
    // straight rows: number 1 lands at 448, 700. They stay between 430 and 949 in height.
    return `<defs>${shared}${radial('wall', ['#c8402f', '#7d1530', '#2d0620'], 0.5, 0.35, 0.8)}<linearGradient id="lacquer"><stop offset="0" stop-color="#5e0a16"/><stop offset="0.35" stop-color="#e2453c"/><stop offset="1" stop-color="#6b0d1a"/></linearGradient>${radial('bronze', ['#ffd978', '#c9852a', '#7a4312'])}${gradient('floor', ['#a85a1c', '#5e2810'])}
        <filter id="jade"><feColorMatrix type="hueRotate" values="165"/><feColorMatrix type="saturate" values="0.75"/></filter></defs>
        <rect width="${width}" height="${height}" fill="url(#wall)"/>
        ${list(7, (r) => list(9, (c) => `<rect x="${c * 180 - (r % 2) * 90 - 20}" y="${r * 96}" width="172" height="88" rx="10" fill="#fff" opacity="${0.025 + ((r * 5 + c * 3) % 4) * 0.016}"/>`))}
        ${list(20, (i) => `<path d="M700 250L${700 + 1200 * Math.cos(i * Math.PI / 10)} ${250 + 1200 * Math.sin(i * Math.PI / 10)}L${700 + 1200 * Math.cos(i * Math.PI / 10 + 0.14)} ${250 + 1200 * Math.sin(i * Math.PI / 10 + 0.14)}z" fill="#ffdf90" opacity="0.09"/>`)}
        ${glow(700, 250, 420, 0.75)}<circle cx="700" cy="250" r="222" fill="url(#bronze)" stroke="#ffe9a8" stroke-width="6"/>
        ${[196, 164, 128].map((r, i) => `<circle cx="700" cy="250" r="${r}" fill="none" stroke="${i % 2 ? '#ffe28a' : '#6b3a10'}" stroke-width="${i % 2 ? 14 : 5}" ${i % 2 ? 'stroke-dasharray="9 11"' : ''}/>`).join('')}${drum}
        ${pillar(118)}${pillar(1282)}
        ${glow(330, 140, 190, 0.6)}${glow(1070, 140, 190, 0.6)}<path d="M330 0V60M1070 0V60" stroke="#ffcf4a" stroke-width="6"/>
        ${await things(['object/lantern', 190, 330, 226, { shadow: 0 }], ['object/lantern', 190, 1070, 226, { shadow: 0, filter: 'jade' }])}
        <path d="M0 700H1400V1000H0z" fill="url(#floor)"/>
        ${await things(
            ['ui/hunter/banner-5', 236, 118, 372, { shadow: 0 }], ['ui/hunter/banner-3', 236, 1282, 372, { shadow: 0 }], ['object/shield', 120, 262, 420, { shadow: 0 }], ['object/swords', 130, 1140, 400, { shadow: 0 }],
            ['ui/coins/4', 290, 300, 740], ['ui/coins/4', 290, 1100, 740, { flip: true }], ['ui/coins/4', 330, 700, 790])}
        ${await things(['object/dragon', 372, 700, 622, { shadow: 0 }])}
        ${await things(
            ['ui/farm/pig-gold', 170, 1076, 520], ['object/crown', 150, 300, 520], ['ui/coins/4', 300, 470, 800], ['ui/coins/4', 300, 920, 800, { flip: true }], ['ui/coins/4', 300, 40, 800], ['ui/coins/4', 300, 1360, 800, { flip: true }],
            ['object/trophy', 190, 84, 600], ['object/crystal-ball', 170, 1336, 600], ['object/sword', 170, 452, 600, { turn: 138, shadow: 0 }], ['object/ring', 100, 916, 600, { turn: -14 }],
            ['ui/chest/5-open', 320, 240, 836], ['ui/chest/4-open', 310, 1160, 836, { flip: true }], ['ui/gems/4', 190, 700, 812],
            ['ui/coins/4', 240, 470, 936], ['ui/coins/4', 240, 930, 936], ['object/red-envelope', 150, 480, 800, { turn: -14 }], ['object/scroll', 150, 930, 806, { turn: 16 }],
            ['object/money-bag', 190, 70, 960], ['object/compass', 130, 248, 982], ['ui/coins/3', 170, 412, 996], ['object/key', 150, 560, 976, { turn: 30 }], ['ui/currency/gold-card', 170, 702, 984, { turn: -8 }],
            ['object/gem', 120, 842, 984], ['object/map', 130, 990, 986, { turn: 8 }], ['ui/coins/2', 150, 1150, 992], ['ui/piggy', 200, 1318, 986])}
        ${list(26, (i) => `<path transform="translate(${20 + (i * i * 97 + i * 331) % 1360} ${430 + (i * i * 53 + i * 217) % 520}) scale(${0.7 + (i % 3) * 0.4})" d="M0 -18Q2 -2 18 0Q2 2 0 18Q-2 2 -18 0Q-2 -2 0 -18z" fill="#fffbe0" opacity="0.9"/>`)}
        <rect width="${width}" height="${height}" fill="url(#edge)"/>`;
}

// The key becomes the name of the file. A scene is built when its turn comes and saved before the
// next begins, so their embedded pictures aren't all needed at once.
for (const [name, scene] of Object.entries({ market, pond, treasure })) {
    // Rendered at 2100 by 1500 while the viewBox keeps the units of the scenes. That is twice the
    // size saved below, so shrinking smooths the edges.
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width * 1.5}" height="${height * 1.5}" viewBox="0 0 ${width} ${height}">${await scene()}</svg>`;
    // With all its pictures written into the text the document grows very large, and unlimited
    // lifts the limits that sharp sets on its input. flatten drops the alpha channel, which a full
    // scene doesn't need.
    await save(sharp(Buffer.from(svg), { unlimited: true }).resize(1050, 750, { kernel: 'lanczos3' }).flatten(), `puzzle/${name}.webp`, 90);
}
