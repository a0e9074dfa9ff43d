// How tables and cards look to a player: for each set the table, the piece in its middle and the back of the cards. Usage: node tablesets.mjs [name ...]
import { draw, gold, gradient, page, radial, save, sharp } from './tools.mjs';
import { field } from './pixels.mjs';
import { H as deep, W as wide, cardTable, felt, rails, scene, stage } from './room.mjs';
import { H, W, paper, sizes } from './paper.mjs';
import { emblems, inks } from './emblems.mjs';

const lines = (d, more = '') => `<path d="${d}" fill="none" stroke="#fff" stroke-width="1.6" ${more}/>`;
/**
 * The petals have no fill of their own and take the colour of the group around them, which lets
 * the same flower serve white weaves and coloured wings.
 */
const flower = (x, y, r) => `<g transform="translate(${x} ${y})">${[0, 72, 144, 216, 288].map((a) => `<ellipse cy="${-r * 0.62}" rx="${r * 0.36}" ry="${r * 0.42}" transform="rotate(${a})"/>`).join('')}</g>`;

/** What is woven into cloths and printed on backs, white on a square tile: its side, and what stands on it. */
const weaves = {
    net: [30, lines('M0 0L30 30M30 0L0 30') + '<path d="M15 8L22 15L15 22L8 15Z" fill="#fff" fill-opacity=".8"/>'],
    cane: [32, [0, 16].map((x) => [0, 16].map((y) => lines((x + y) % 32 ? `M${x + 2} ${y + 4}H${x + 14}M${x + 2} ${y + 8}H${x + 14}M${x + 2} ${y + 12}H${x + 14}` : `M${x + 4} ${y + 2}V${y + 14}M${x + 8} ${y + 2}V${y + 14}M${x + 12} ${y + 2}V${y + 14}`)).join('')).join('')],
    waves: [40, [[0, 20], [40, 20], [20, 40], [20, 0], [0, 60], [40, 60]].map(([x, y]) => [19, 13, 7].map((r) => lines(`M${x - r} ${y}A${r} ${r} 0 0 1 ${x + r} ${y}`)).join('')).join('')],
    petals: [64, `<g fill="#fff">${flower(16, 18, 12)}${flower(48, 50, 9)}</g><g fill="#fff" fill-opacity=".7"><circle cx="48" cy="14" r="2.4"/><circle cx="14" cy="50" r="2.4"/></g>`],
    lotus: [48, lines('M24 0C34 10 40 16 48 24C40 32 34 38 24 48C14 38 8 32 0 24C8 16 14 10 24 0Z') + lines('M24 36C14 30 14 18 24 10C34 18 34 30 24 36ZM24 36C12 36 8 28 8 24M24 36C36 36 40 28 40 24')],
    stars: [72, [[14, 18, 7], [50, 10, 4], [38, 44, 9], [64, 58, 5], [10, 60, 4]].map(([x, y, r]) => `<path d="M0 -1C.12 -.25 .25 -.12 1 0C.25 .12 .12 .25 0 1C-.12 .25 -.25 .12 -1 0C-.25 -.12 -.12 -.25 0 -1Z" transform="translate(${x} ${y}) scale(${r})" fill="#fff"/>`).join('')],
    coins: [40, [[0, 0], [40, 0], [0, 40], [40, 40], [20, 20]].map(([x, y]) => `<circle cx="${x}" cy="${y}" r="20" fill="none" stroke="#fff" stroke-width="1.6"/>`).join('') + '<path d="M20 16L24 20L20 24L16 20Z" fill="#fff"/>'],
    drum: [48, lines('M0 8H48M0 40H48') + '<path d="M0 38L12 12L24 38ZM24 38L36 12L48 38Z" fill="none" stroke="#fff" stroke-width="1.6"/><g fill="#fff"><circle cx="12" cy="30" r="2.4"/><circle cx="36" cy="30" r="2.4"/><circle cx="24" cy="17" r="2.4"/><circle cx="0" cy="17" r="2.4"/><circle cx="48" cy="17" r="2.4"/></g>' + [4, 20, 36].map((x) => `<circle cx="${x}" cy="0" r="2.6" fill="#fff"/><circle cx="${x}" cy="48" r="2.6" fill="#fff"/>`).join('')],
};

/**
 * A pattern cuts off what crosses the border of its square, so such shapes must be drawn again at
 * the opposite side: the coins put a circle of radius 20 on each corner of a 40 tile, and the
 * quarters meet as whole rings. The id is fixed, so one drawing can hold one weave.
 */
const tile = (name, turn = 0, x = 0, y = 0) => `<pattern id="weave" width="${weaves[name][0]}" height="${weaves[name][0]}" patternUnits="userSpaceOnUse" patternTransform="translate(${x} ${y}) rotate(${turn})">${weaves[name][1]}</pattern>`;

/** On both sides of the middle piece, drawn for the right side. */
const wings = {
    bamboo: '<path d="M152 0H300" stroke="#d9e88f" stroke-width="6" stroke-dasharray="34 3"/>' + [[186, 1], [222, -1], [258, 1], [292, -1]].map(([x, s]) => `<path d="M${x} 0C${x + 8} ${-s * 14} ${x + 24} ${-s * 22} ${x + 40} ${-s * 22}C${x + 32} ${-s * 8} ${x + 16} 0 ${x} 0Z" fill="url(#leaf)"/>`).join(''),
    ocean: [0, 1, 2].map((i) => `<path d="M${156 + i * 54} 14C${164 + i * 54} -18 ${196 + i * 54} -22 ${200 + i * 54} -4C${201 + i * 54} 6 ${188 + i * 54} 8 ${186 + i * 54} 0M${156 + i * 54} 14C${176 + i * 54} 22 ${196 + i * 54} 22 ${210 + i * 54} 14" fill="none" stroke="url(#pale)" stroke-width="3.6" stroke-linecap="round"/>`).join(''),
    blossom: '<path d="M150 12C190 -10 230 20 296 -12" fill="none" stroke="#7d3340" stroke-width="5" stroke-linecap="round"/><g fill="#ffb3c8">' + [[178, -2, 15], [214, 12, 12], [250, 2, 16], [292, -14, 11]].map(([x, y, r]) => flower(x, y, r)).join('') + '</g>',
    lotus: '<g fill="none" stroke="url(#au)" stroke-width="3" stroke-linecap="round"><path d="M150 0C176 -26 204 -26 226 0C204 26 176 26 150 0Z"/><path d="M226 0C246 -18 266 -18 284 0C266 18 246 18 226 0Z"/></g><path d="M168 0C182 -12 196 -12 208 0C196 12 182 12 168 0Z" fill="url(#petal)"/><circle cx="298" r="4" fill="url(#au)"/>',
    moon: '<path d="M150 8H250C266 8 268 -12 252 -13C250 -30 226 -30 222 -16C214 -32 188 -28 188 -10C172 -16 162 -4 170 8M236 8H296C306 8 306 -4 298 -4" fill="none" stroke="url(#pale)" stroke-width="3.4" stroke-linecap="round" stroke-linejoin="round"/>',
    tet: '<path d="M150 0C190 -24 240 22 300 -8" fill="none" stroke="#6b2414" stroke-width="5" stroke-linecap="round"/><g fill="#ffd34a">' + [[180, -8, 15], [214, 4, 13], [250, 8, 16], [290, -8, 11]].map(([x, y, r]) => flower(x, y, r)).join('') + '</g>',
    drum: '<g fill="none" stroke="url(#au)" stroke-width="3"><path d="M150 -18H296M150 18H296"/><path d="M150 14L164 -14L178 14L192 -14L206 14L220 -14L234 14L248 -14L262 14L276 -14L290 14"/></g>',
};

/**
 * The key names the output files and, unless emblem says otherwise, picks the emblem; for a set
 * with a table it also picks the wings, so a new one needs an entry in each. back goes from light
 * to dark, cloth and floor from the middle of the light outwards. rail is a key of rails in
 * room.mjs. A set without cloth, like red, gets a card back and no table.
 */
const sets = {
    red: { back: ['#e0364a', '#8d0f22'], weave: 'net', emblem: 'suits' },
    bamboo: { back: ['#8fb544', '#33591c'], weave: 'cane', rail: 'bamboo', cloth: ['#a3a348', '#7f8a37', '#5f7129', '#46591f'], floor: ['#4b5a22', '#38461a', '#273312', '#19220b', '#0f1506'] },
    ocean: { back: ['#3b8ae8', '#123a86'], weave: 'waves', rail: 'driftwood', cloth: ['#3a9fd8', '#2079bd', '#155a9c', '#0f4480'], floor: ['#15507f', '#0f3d66', '#0a2c4d', '#061d36', '#031222'] },
    blossom: { back: ['#f5789f', '#a52a5c'], weave: 'petals', rail: 'ivory', cloth: ['#d9698f', '#bb4a74', '#98355d', '#7b2649'], floor: ['#7c2c50', '#5f1f3d', '#45142c', '#2e0c1d', '#1d0611'] },
    lotus: { back: ['#1fb5a6', '#0a5a5c'], weave: 'lotus', rail: 'rosewood', cloth: ['#2aa79c', '#18867f', '#106866', '#0b5052'], floor: ['#0f5a58', '#0b4645', '#083434', '#052324', '#021516'] },
    moon: { back: ['#7a63e0', '#2a1c74'], weave: 'stars', rail: 'ebony', cloth: ['#6a58c8', '#4c3ca6', '#362a84', '#271e68'], floor: ['#33286e', '#261d57', '#1a1340', '#100b2b', '#08051a'] },
    tet: { back: ['#f0402e', '#94101a'], weave: 'coins', rail: 'lacquer', cloth: ['#d63a30', '#b3252a', '#8e1722', '#70101b'], floor: ['#701620', '#560f19', '#3d0911', '#28050b', '#180206'] },
    drum: { back: ['#a9783a', '#3f2410'], weave: 'drum', rail: 'bronze', cloth: ['#7d5a36', '#604227', '#46301c', '#342314'], floor: ['#3f2e1e', '#302215', '#22180f', '#160f09', '#0c0804'] },
};

/** The sign in a medallion on a printed ground. */
function back(name, { back: [light, dark], weave, emblem = name }) {
    // The middle of the card, and the side of the weave's tile, which is needed to centre the
    // pattern.
    const [c, m, [side]] = [W / 2, H / 2, weaves[weave]];
    // The tile is moved by half its side so that its middle falls on the middle of the card and
    // the print is even on both sides: with coins, a tile of 40 starts 20 before the centre. The
    // layers build up from the paper through ground, weave and gold line to the medallion. There
    // the emblem is scaled to 0.82, so the circle of 98 has room for about 119 of the emblem's own
    // units, close to the inner ring of 122 that centre draws around it at full size.
    return page(W, H, `${inks}<defs>${radial('ground', [light, dark], 0.5, 0.42, 0.75)}${gradient('edge', gold, 60)}${tile(weave, 0, c - side / 2, m - side / 2)}</defs>
        ${paper}<rect x="14" y="14" width="${W - 28}" height="${H - 28}" rx="12" fill="url(#ground)"/>
        <rect x="14" y="14" width="${W - 28}" height="${H - 28}" rx="12" fill="url(#weave)" opacity=".34"/>
        <rect x="23" y="23" width="${W - 46}" height="${H - 46}" rx="8" fill="none" stroke="url(#edge)" stroke-width="3.5"/>
        <g transform="translate(${c} ${m})"><circle r="98" fill="${dark}"/><circle r="98" fill="none" stroke="url(#edge)" stroke-width="6"/><g transform="scale(.82)">${emblems[emblem]}</g></g>`);
}

/** As large as the table, so that it lies in its place; a little of the cloth shows through, so that cards stay the brightest thing there. */
const centre = (name) => stage(`${inks}<defs><filter id="sewn" x="-10%" y="-20%" width="120%" height="140%"><feGaussianBlur in="SourceAlpha" stdDeviation="2.2"/><feOffset dy="2.5" result="low"/>
        <feFlood flood-color="#000" flood-opacity=".45"/><feComposite in2="low" operator="in"/><feMerge><feMergeNode/><feMergeNode in="SourceGraphic"/></feMerge></filter></defs>
    <g transform="translate(640 327)" opacity=".9" filter="url(#sewn)"><circle r="130" fill="#000" fill-opacity=".13"/><circle r="130" fill="none" stroke="url(#au)" stroke-width="3"/><circle r="122" fill="none" stroke="url(#au)" stroke-width="1.2"/>
    ${emblems[name]}${wings[name]}<g transform="scale(-1 1)">${wings[name]}</g></g>`);

/** The cloth is plain in the middle, where the cards lie. */
const cloth = ({ weave }) => stage(`<defs>${tile(weave)}<radialGradient id="rim" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="1" gradientTransform="translate(640 327) scale(520 250)">
    <stop offset=".5" stop-color="#fff" stop-opacity="0"/><stop offset="1" stop-color="#fff"/></radialGradient><mask id="shown"><rect width="1280" height="720" fill="url(#rim)"/></mask></defs>
    <rect width="1280" height="720" fill="url(#weave)" mask="url(#shown)"/>`);

/**
 * Names given on the command line must match a set's key in full. With none given, all sets are
 * drawn; a name that matches no key draws nothing.
 */
const wanted = process.argv.slice(2);
for (const [name, set] of Object.entries(sets).filter(([name]) => !wanted.length || wanted.includes(name))) {
    // sizes returns a list that is spread into the remaining arguments of draw. This step comes
    // before the test for cloth because each set has a back.
    await draw(back(name, set), ...sizes(`back-${name}`));
    if (set.cloth) {
        // The floor repeats the weave of the cards across the whole picture, turned by -12 degrees
        // like the suits woven in room.mjs. It is rendered at the size of the finished scene.
        const pattern = await field(stage(`<defs>${tile(set.weave, -12)}</defs><rect width="1280" height="720" fill="url(#weave)"/>`), wide, deep);
        // The floor's light is centred at 330, close to the rail's middle at 327, and reaches
        // beyond the table on all sides. A weave strength of 11 instead of the default 16 keeps
        // the floor quieter than the plain felt scenes.
        const floor = felt({ colours: set.floor, at: [640, 330], reach: [860, 520], weaveBy: 11, pattern });
        // The woven cloth goes in where the main table has its sign, so cardTable embosses it in
        // the same way. Its mask is empty up to half of an ellipse of 520 by 250 and grows to full
        // strength at the rim, which leaves the middle plain. A rail name that isn't in rails
        // gives undefined, and cardTable then uses oak without complaint.
        await scene(`table-${name}`, cardTable(floor, set.cloth, await field(cloth(set), wide, deep), rails[set.rail]));
        // The middle piece is saved as a picture of its own, transparent around the emblem, and is
        // not part of the table. It is centred on 640, 327, the same point as the rail, so moving
        // the rail means moving it too. The wings refer to gradients such as leaf, pale and petal
        // that neither stage nor centre defines, so inks has to bring them.
        await save(sharp(Buffer.from(centre(name))), `scene/table-${name}-centre.webp`);
    }
}
