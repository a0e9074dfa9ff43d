// Small marks that tell things apart: the stars of VIP levels, the banners of the hunter guild, the faces of the emoji sets.
import fs from 'node:fs';
import path from 'node:path';
import { content, draw, each, gold, gradient, page, save, sharp } from './tools.mjs';

/**
 * The area is three times as wide and high as the shape, so that the blur isn't cut off at its
 * edges.
 */
const blur = (id, by) => `<filter id="${id}" x="-1" y="-1" width="3" height="3"><feGaussianBlur stdDeviation="${by}"/></filter>`;
/**
 * Degrees run clockwise from the top: polar(24, 0) gives "0.00 -24.00", ready to stand in a path.
 */
const polar = (r, degrees) => { const a = (degrees - 90) * Math.PI / 180; return `${(r * Math.cos(a)).toFixed(2)} ${(r * Math.sin(a)).toFixed(2)}`; };

// ---------------------------------------------------------------- VIP: one to three stars in the metal of the level

const metals = { bronze: ['#ffd9b0', '#e0905a', '#a65428', '#6a2f12'], silver: ['#ffffff', '#d3dde6', '#93a4b5', '#566676'], gold };
/**
 * Ten points 36 degrees apart, tips at 24 and notches at 11.5, the first tip straight up. The M
 * and Z are left to whoever draws it.
 */
const starPath = Array.from({ length: 10 }, (_, i) => polar(i % 2 ? 11.5 : 24, i * 36)).join('L');

/** The middle one of three stands a little higher. */
const stars = ([light, body, dark, edge], count) => page(192, 64, `<defs>${gradient('m', [light, body, dark])}${blur('soft', 2)}</defs>
    ${Array.from({ length: count }, (_, i) => `<g transform="translate(${96 + ((i - (count - 1) / 2) * 58)} ${count === 3 && i === 1 ? 30 : 34})" stroke-linejoin="round">
        <path d="M${starPath}Z" transform="translate(0 3)" stroke="#000" stroke-width="7" opacity=".35" filter="url(#soft)"/><path d="M${starPath}Z" fill="${edge}" stroke="${edge}" stroke-width="8"/>
        <path d="M${starPath}Z" fill="url(#m)" stroke="url(#m)" stroke-width="4"/><ellipse cx="-6" cy="-7" rx="2.2" ry="5" transform="rotate(38 -6 -7)" fill="#fff" opacity=".7"/></g>`).join('')}`);

// ---------------------------------------------------------------- hunter guild: a banner for each tier

const signs = Object.fromEntries(fs.readFileSync(path.join(content, 'sign/signs.tsv'), 'utf8').trim().split('\n').map((line) => line.split('\t')));
/**
 * The order gives the file its number, so book becomes banner-1 and crown banner-5, which the
 * treasure scene shows. The first word must be a name in signs.tsv, or "undefined" ends up as the
 * path.
 */
const tiers = [
    ['book', ['#a98763', '#6e4a2c', '#3f2614']], ['target', ['#5fd6a2', '#1d8a5a', '#0a4a30']], ['shield', ['#7db8ff', '#2b6fd4', '#12377a']],
    ['laurel', ['#c9a0ff', '#7c3fd0', '#3d1a76']], ['crown', ['#ff9a8c', '#d8283a', '#6d0b18']],
];

/**
 * The folds are a see-through layer over the cloth, so one set of stripes suits all colours. The
 * rod comes last and hides the upper edge of the cloth. A sign is taken to fill a square of 24: at
 * 3.83 it runs from 50 to about 142, in the middle of 192.
 */
const banner = ([sign, [light, body, dark]]) => page(192, 256, `<defs>${gradient('cloth', [light, [body, 0.3], dark])}${gradient('au', gold)}${blur('soft', 4)}
        <linearGradient id="folds"><stop offset="0" stop-color="#000" stop-opacity=".28"/><stop offset=".2" stop-color="#fff" stop-opacity=".16"/><stop offset=".45" stop-color="#000" stop-opacity=".12"/><stop offset=".7" stop-color="#fff" stop-opacity=".14"/><stop offset="1" stop-color="#000" stop-opacity=".3"/></linearGradient></defs>
    <path d="M28 30H164V206L96 246L28 206Z" transform="translate(0 6)" opacity=".4" filter="url(#soft)"/>
    <path d="M28 26H164V204L96 244L28 204Z" fill="url(#cloth)" stroke="url(#au)" stroke-width="6" stroke-linejoin="round"/><path d="M28 26H164V204L96 244L28 204Z" fill="url(#folds)"/>
    <path d="M42 40V196L96 228L150 196V40" fill="none" stroke="url(#au)" stroke-opacity=".75" stroke-width="2.5"/>
    <g transform="translate(50 72) scale(3.83)"><path d="${signs[sign]}" fill-rule="evenodd" fill="#000" opacity=".35" transform="translate(0 .8)"/><path d="${signs[sign]}" fill-rule="evenodd" fill="url(#au)"/></g>
    <rect x="14" y="16" width="164" height="16" rx="8" fill="url(#au)" stroke="#8a4306"/><circle cx="14" cy="24" r="12" fill="url(#au)" stroke="#8a4306"/><circle cx="178" cy="24" r="12" fill="url(#au)" stroke="#8a4306"/>`);

// ---------------------------------------------------------------- emoji sets: the best known of each on a coin of its colour

const sets = {
    face: ['laugh', '#3a97f5'], hand: ['thumbs-up', '#2fb56c'], love: ['heart-eyes', '#ff5f9a'], party: ['popper', '#9b55f0'], animal: ['fox', '#26a6c9'], food: ['pizza', '#e8404f'],
};

/**
 * The light and shade lie over the flat colour as white and black of changing opacity, so the same
 * gradient fits each set. The rim shows 7 wide around it.
 */
const coin = (colour) => page(128, 128, `<defs>${gradient('rim', ['#fff3b0', '#ffcf4a', '#b8640a'])}${gradient('shade', [['#fff', 0, 0.4], ['#fff', 0.4, 0], ['#000', 1, 0.3]])}${blur('soft', 3)}</defs>
    <circle cx="64" cy="68" r="56" opacity=".4" filter="url(#soft)"/><circle cx="64" cy="63" r="58" fill="url(#rim)"/><circle cx="64" cy="63" r="51" fill="${colour}"/><circle cx="64" cy="63" r="51" fill="url(#shade)"/>`);

async function face([set, [emoji, colour]]) {
    const ground = await sharp(Buffer.from(coin(colour))).resize(128).png().toBuffer();
    // At 84 wide it leaves 22 on either side of the 128 of the coin, which is the left used below.
    const front = await sharp(path.join(content, `emoji/${set}/${emoji}.webp`)).resize(84).png().toBuffer();
    // Finished to a buffer first, because sharp keeps its own order of steps, whatever the order
    // of the calls. The dimming below must work on coin and emoji as one picture.
    const whole = await sharp(ground).composite([{ input: front, left: 22, top: 20 }]).png().toBuffer();
    await save(sharp(whole), `ui/emoji/${set}.webp`);
    await save(sharp(whole).modulate({ saturation: 0.5, brightness: 0.78 }), `ui/emoji/${set}-off.webp`);
}

// Both lists are brought to the same form, drawing, address and width, so one call serves for nine
// rows of stars and five banners.
await each([
    ...Object.entries(metals).flatMap(([name, colours]) => [1, 2, 3].map((count) => [stars(colours, count), `ui/vip/stars/${name}-${count}.webp`, 192])),
    ...tiers.map((tier, i) => [banner(tier), `ui/hunter/banner-${i + 1}.webp`, 192]),
], ([svg, address, width]) => draw(svg, [address, width]));
await each(Object.entries(sets), face);
