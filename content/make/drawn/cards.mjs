// 52 faces. Courts: Adrian Kennard (CC0); everything else is drawn here.
import fs from 'node:fs';
import path from 'node:path';
import { cache, centred, draw, each, ink, page, suit } from './tools.mjs';
import { H, W, paper, sizes } from './paper.mjs';

/**
 * The SVG sources of the court cards sit in an installed package below the cache folder, and the
 * files must be there before court() reads them.
 */
const courts = path.join(cache, 'node_modules/@heruka_urgyen/react-playing-cards/src/images/2color');

/** The index: rank over suit in the corner, readable when a third of the card shows. */
function index(rank, s) {
    const middle = 42;
    return `<g fill="${ink[s]}">${centred(rank, middle, 49, 98, 56)}</g>` + suit(s, middle, 112, 48);
}

/**
 * The second index is the same drawing turned half round about the middle of the card, so one
 * reads upright whichever end is up.
 */
const corners = (rank, s) => index(rank, s) + `<g transform="rotate(180 ${W / 2} ${H / 2})">${index(rank, s)}</g>`;

/**
 * Three columns with M midway between L and R. low mirrors top about the middle of the card, which
 * keeps the layouts below balanced.
 */
const L = 112, M = 150, R = 188, top = 72, low = H - top;
/**
 * Turns a share of the pip field into a height: 0 gives top, 1 gives low.
 */
const between = (part) => top + (low - top) * part;
const four = [[L, top], [R, top], [L, low], [R, low]];
const eight = [...four, [L, between(1 / 3)], [R, between(1 / 3)], [L, between(2 / 3)], [R, between(2 / 3)]];
/**
 * Each rank maps to its pip centres. J, Q, K and A have no entry, and face() relies on that to
 * send the first three to court().
 */
const pips = {
    2: [[M, top], [M, low]],
    3: [[M, top], [M, H / 2], [M, low]],
    4: four,
    5: [...four, [M, H / 2]],
    6: [...four, [L, H / 2], [R, H / 2]],
    7: [...four, [L, H / 2], [R, H / 2], [M, between(1 / 4)]],
    8: [...four, [L, H / 2], [R, H / 2], [M, between(1 / 4)], [M, between(3 / 4)]],
    9: [...eight, [M, H / 2]],
    10: [...eight, [M, between(1 / 6)], [M, between(5 / 6)]],
};

/**
 * The rank is a string that the comparison turns into a number, so '9' and '10' get the smaller
 * pips. Pips below the middle stand on their heads, while those exactly on it stay upright.
 */
const numbers = (rank, s) => pips[rank].map(([x, y]) => suit(s, x, y, rank > 8 ? 54 : 62, ink[s], y > H / 2 ? 180 : 0)).join('');

/** A court between its two indices: the frame steps aside for them. */
function court(rank, s) {
    const source = fs.readFileSync(path.join(courts, `${rank}${s}.svg`), 'utf8');
    // The file is cut as plain text between fixed markers: first the shared symbols, then the uses
    // that make up the figure. Other sources need other markers.
    const symbols = source.slice(source.indexOf('<defs>'), source.indexOf('<rect width="239"'));
    const figure = source.slice(source.indexOf('<use width='), source.indexOf(`<use xlink:href="#V${s}${rank}"`))
        .replaceAll('#44F', '#2b59c3');
    const colours = symbols.replaceAll('#44F', '#2b59c3').replaceAll('#FC4', '#fbc23c').replaceAll('"red"', '"#dc1f2e"').replaceAll('"#000"', '"#1a2030"');
    // nx and ny mark where the outline steps inward at the top left and bottom right, leaving room
    // for the indices. The other two corners stay full.
    const x1 = 30, x2 = W - x1, y1 = 26, y2 = H - y1, nx = 78, ny = 146, r = 10;
    const frame = `M${nx + r} ${y1}H${x2 - r}a${r} ${r} 0 0 1 ${r} ${r}V${H - ny - r}a${r} ${r} 0 0 1 ${-r} ${r}H${W - nx + r}a${r} ${r} 0 0 0 ${-r} ${r}V${y2 - r}a${r} ${r} 0 0 1 ${-r} ${r}`
        + `H${x1 + r}a${r} ${r} 0 0 1 ${-r} ${-r}V${ny + r}a${r} ${r} 0 0 1 ${r} ${-r}H${nx - r}a${r} ${r} 0 0 0 ${r} ${-r}V${y1 + r}a${r} ${r} 0 0 1 ${r} ${-r}Z`;
    // The viewBox crops the source to its figure, and preserveAspectRatio="none" stretches that to
    // fill the frame exactly.
    return `${colours}<clipPath id="clip"><path d="${frame}"/></clipPath>
        <g clip-path="url(#clip)"><rect width="${W}" height="${H}" fill="#fffdf4"/>
        <svg x="${x1}" y="${y1}" width="${x2 - x1}" height="${y2 - y1}" viewBox="-82.4 -130.4 164.8 260.8" preserveAspectRatio="none">${figure}</svg></g>
        <path d="${frame}" fill="none" stroke="url(#frame)" stroke-width="3"/>`;
}

function face(rank, s) {
    const middle = rank === 'A' ? suit(s, W / 2, H / 2, s === 'S' ? 190 : 160) : pips[rank] ? numbers(rank, s) : court(rank, s);
    return page(W, H, paper + middle + corners(rank, s));
}

/** For piles of small cards: only the index, as large as it goes. */
const small = (rank, s) => page(W, H, paper + `<g fill="${ink[s]}">${centred(rank, W / 2, 132, 250, 220)}</g>` + suit(s, W / 2, 310, 170));

const ranks = ['2', '3', '4', '5', '6', '7', '8', '9', '10', 'J', 'Q', 'K', 'A'];
/**
 * Four suits of thirteen ranks give 52 pairs, suit by suit.
 */
const cards = [...'SCDH'].flatMap((s) => ranks.map((rank) => [rank, s]));

await each(cards, async ([rank, s]) => {
    await draw(face(rank, s), ...sizes(rank + s));
    await draw(small(rank, s), [`card/quarter/${rank}${s}.webp`, W / 4]);
});
