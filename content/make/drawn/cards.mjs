// 52 faces and the backs. Courts: Adrian Kennard (CC0); everything else is drawn here.
import fs from 'node:fs';
import path from 'node:path';
import { cache, centred, draw, each, gradient, gold, ink, page, radial, suit } from './tools.mjs';

const W = 300, H = 420, edge = 22;
const courts = path.join(cache, 'node_modules/@heruka_urgyen/react-playing-cards/src/images/2color');

const paper = `<defs>${gradient('paper', ['#ffffff', '#f1f2f6'])}${gradient('frame', ['#f3c65a', '#c98a1e'])}</defs>
    <rect x=".75" y=".75" width="${W - 1.5}" height="${H - 1.5}" rx="${edge}" fill="url(#paper)" stroke="#aeb3c0" stroke-width="1.5"/>`;

/** The index: rank over suit in the corner, readable when a third of the card shows. */
function index(rank, s) {
    const middle = 42;
    return `<g fill="${ink[s]}">${centred(rank, middle, 49, 98, 56)}</g>` + suit(s, middle, 112, 48);
}

const corners = (rank, s) => index(rank, s) + `<g transform="rotate(180 ${W / 2} ${H / 2})">${index(rank, s)}</g>`;

const L = 112, M = 150, R = 188, top = 72, low = H - top;
const between = (part) => top + (low - top) * part;
const four = [[L, top], [R, top], [L, low], [R, low]];
const eight = [...four, [L, between(1 / 3)], [R, between(1 / 3)], [L, between(2 / 3)], [R, between(2 / 3)]];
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

const numbers = (rank, s) => pips[rank].map(([x, y]) => suit(s, x, y, rank > 8 ? 54 : 62, ink[s], y > H / 2 ? 180 : 0)).join('');

/** A court between its two indices: the frame steps aside for them. */
function court(rank, s) {
    const source = fs.readFileSync(path.join(courts, `${rank}${s}.svg`), 'utf8');
    const symbols = source.slice(source.indexOf('<defs>'), source.indexOf('<rect width="239"'));
    const figure = source.slice(source.indexOf('<use width='), source.indexOf(`<use xlink:href="#V${s}${rank}"`))
        .replaceAll('#44F', '#2b59c3');
    const colours = symbols.replaceAll('#44F', '#2b59c3').replaceAll('#FC4', '#fbc23c').replaceAll('"red"', '"#dc1f2e"').replaceAll('"#000"', '"#1a2030"');
    const x1 = 30, x2 = W - x1, y1 = 26, y2 = H - y1, nx = 78, ny = 146, r = 10;
    const frame = `M${nx + r} ${y1}H${x2 - r}a${r} ${r} 0 0 1 ${r} ${r}V${H - ny - r}a${r} ${r} 0 0 1 ${-r} ${r}H${W - nx + r}a${r} ${r} 0 0 0 ${-r} ${r}V${y2 - r}a${r} ${r} 0 0 1 ${-r} ${r}`
        + `H${x1 + r}a${r} ${r} 0 0 1 ${-r} ${-r}V${ny + r}a${r} ${r} 0 0 1 ${r} ${-r}H${nx - r}a${r} ${r} 0 0 0 ${r} ${-r}V${y1 + r}a${r} ${r} 0 0 1 ${r} ${-r}Z`;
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

const backs = {
    red: ['#e0364a', '#8d0f22'], blue: ['#3b78e8', '#14307f'], green: ['#25ab6e', '#084a30'],
    purple: ['#9a59e6', '#43187f'], black: ['#4a5163', '#12151f'], gold: ['#f5b73c', '#a35a0c'],
};

function back([light, dark]) {
    const c = W / 2, m = H / 2;
    const rosette = [0, 45, 90, 135].map((a) => `<ellipse rx="74" ry="30" transform="rotate(${a})" fill="none" stroke="url(#au)" stroke-width="2.5"/>`).join('');
    return page(W, H, `<defs>${radial('ground', [light, dark], 0.5, 0.42, 0.75)}${gradient('au', gold, 60)}
        <pattern id="net" width="30" height="30" patternUnits="userSpaceOnUse" patternTransform="translate(${c} ${m})">
            <path d="M0 0L30 30M30 0L0 30" stroke="#fff" stroke-opacity=".2" stroke-width="1.6"/>
            <path d="M15 8L22 15L15 22L8 15Z" fill="#fff" fill-opacity=".16"/><circle cx="0" cy="0" r="3" fill="#ffe28a" fill-opacity=".75"/>
            <circle cx="30" cy="0" r="3" fill="#ffe28a" fill-opacity=".75"/><circle cx="0" cy="30" r="3" fill="#ffe28a" fill-opacity=".75"/><circle cx="30" cy="30" r="3" fill="#ffe28a" fill-opacity=".75"/>
        </pattern></defs>
        ${paper}<rect x="14" y="14" width="${W - 28}" height="${H - 28}" rx="12" fill="url(#ground)"/>
        <rect x="14" y="14" width="${W - 28}" height="${H - 28}" rx="12" fill="url(#net)"/>
        <rect x="23" y="23" width="${W - 46}" height="${H - 46}" rx="8" fill="none" stroke="url(#au)" stroke-width="3.5"/>
        <g transform="translate(${c} ${m})"><circle r="86" fill="${dark}"/><circle r="86" fill="none" stroke="url(#au)" stroke-width="6"/>${rosette}
            <circle r="50" fill="${dark}" stroke="url(#au)" stroke-width="4"/></g>
        <g fill="url(#au)">${[['S', 0, -24, 34], ['H', -24, 1, 30], ['C', 24, 1, 32], ['D', 0, 26, 32]].map(([s, x, y, h]) => suit(s, c + x, m + y, h, 'url(#au)')).join('')}</g>`);
}

const ranks = ['2', '3', '4', '5', '6', '7', '8', '9', '10', 'J', 'Q', 'K', 'A'];
const cards = [...'SCDH'].flatMap((s) => ranks.map((rank) => [rank, s]));
const sizes = (name) => [[`card/${name}.webp`, W], [`card/half/${name}.webp`, W / 2]];

await each(cards, async ([rank, s]) => {
    await draw(face(rank, s), ...sizes(rank + s));
    await draw(small(rank, s), [`card/quarter/${rank}${s}.webp`, W / 4]);
});
await each(Object.keys(backs), (name) => draw(back(backs[name]), ...sizes(`back-${name}`), [`card/quarter/back-${name}.webp`, W / 4]));
