// The signs of the table sets, each in a circle of radius 100 round the origin: large in the middle of the table, small on the backs of the cards.
import { gold, gradient, radial, suit } from './tools.mjs';
import { blossom, lantern } from './room.mjs';

/**
 * Sets count copies of a shape round the origin at equal steps, clockwise from the angle in from:
 * round(4, shape, 45) turns them by 45, 135, 225 and 315 degrees. Shapes are therefore drawn
 * pointing up, with negative y, and each gets its number so that it can vary.
 */
const round = (count, shape, from = 0) => Array.from({ length: count }, (_, i) => `<g transform="rotate(${from + i * 360 / count})">${shape(i)}</g>`).join('');
/**
 * Keeps the shape and adds its reflection across the vertical axis. The reflected half is painted
 * second and covers the first where they meet.
 */
const mirror = (shape) => shape + `<g transform="scale(-1 1)">${shape}</g>`;

/** What the signs are filled with. */
export const inks = `<defs>${gradient('au', gold)}${gradient('pale', ['#ffffff', '#cfe6ff'])}
    ${radial('mai', ['#fff3a0', '#ffd02e', '#f29d0b'], 0.5, 0.9, 1)}${radial('dao', ['#ffe3ea', '#ff9ab6', '#f0527f'], 0.5, 0.9, 1)}
    <linearGradient id="petal" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#ff7fae"/><stop offset=".55" stop-color="#ffc0d6"/><stop offset="1" stop-color="#fff2f4"/></linearGradient>
    <linearGradient id="leaf" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#c9f08a"/><stop offset="1" stop-color="#4f9e3f"/></linearGradient>
    <linearGradient id="cane" x1="0" y1="0" x2="1" y2="0"><stop offset="0" stop-color="#7fb24a"/><stop offset=".35" stop-color="#dff2a0"/><stop offset="1" stop-color="#5e9438"/></linearGradient></defs>`;

/** A cane of bamboo with its joints, from the ground up. */
const cane = (x, width, joints) => joints.slice(1).map((top, i) => `<rect x="${x - width / 2}" y="${top + 1.5}" width="${width}" height="${joints[i] - top - 3}" rx="${width / 3}" fill="url(#cane)"/>`).join('');
/**
 * Three leaves spread from one point. The transforms act from right to left, so the sprig is
 * scaled and turned about its stem before it moves to x, y.
 */
const sprig = (x, y, turn, size) => `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${size})">${[-34, 0, 34].map((a) => `<path d="M0 0C8 -12 8 -30 0 -46C-8 -30 -8 -12 0 0Z" transform="rotate(${a})" fill="url(#leaf)"/>`).join('')}</g>`;

/**
 * The petal is turned about its base first and only then moved down by 46, so petals of every
 * angle fan out from the same point. Width sets the control points of the curve, and the petal
 * itself comes out narrower than that.
 */
const petal = (turn, length, width) => `<path d="M0 0C${-width} ${-length * 0.25} ${-width} ${-length * 0.7} 0 ${-length}C${width} ${-length * 0.7} ${width} ${-length * 0.25} 0 0Z" transform="translate(0 46) rotate(${turn})" fill="url(#petal)" stroke="#e2608f" stroke-width="1.6"/>`;

const cloud = (x, y, size) => `<path d="M-44 10H40C54 10 56 -8 42 -9C40 -24 18 -26 14 -14C8 -32 -18 -30 -18 -12C-32 -20 -44 -6 -34 0C-48 0 -54 10 -44 10Z" transform="translate(${x} ${y}) scale(${size})" fill="url(#pale)" fill-opacity=".92"/>`;
/**
 * Drawn one unit from middle to tip, so the scale r is directly its radius.
 */
const star = (x, y, r) => `<path d="M0 -1C.12 -.25 .25 -.12 1 0C.25 .12 .12 .25 0 1C-.12 .25 -.25 .12 -1 0C-.25 -.12 -.12 -.25 0 -1Z" transform="translate(${x} ${y}) scale(${r})" fill="#fff6c8"/>`;

/** A long-billed bird of the bronze drums, flying to the right. */
const bird = '<path d="M28 1L52 -3L30 -6C25 -10 19 -9 16 -5L4 -4L-10 -19L-5 -3L-34 -9L-24 -1L-36 6L-6 4L-2 15L8 3L18 2C22 4 26 4 28 1Z" fill="url(#au)"/>';

/**
 * Every value is a fragment that finds its fills by id, so the SVG around it must also contain
 * inks. Later parts cover earlier ones: the lotus goes from its outer petals to the upright one in
 * the middle. Cane joints run from the ground up with a gap of 3 between pieces: 84 to 44 gives a
 * piece from 45.5 to 82.5, and the next ends at 42.5. The 24 ticks of the ocean start at 7.5
 * degrees, so none lies behind a point of the star. The drum's birds circle at 77, between the
 * rings of 62 and 92.
 */
export const emblems = {
    suits: `<g fill="none" stroke="url(#au)" stroke-width="3">${[0, 45, 90, 135].map((a) => `<ellipse rx="86" ry="35" transform="rotate(${a})"/>`).join('')}</g><circle r="58" fill="#8d0f22" stroke="url(#au)" stroke-width="4.6"/>
        ${[['S', 0, -28, 40], ['H', -28, 1, 35], ['C', 28, 1, 37], ['D', 0, 30, 37]].map(([s, x, y, h]) => suit(s, x, y, h, 'url(#au)')).join('')}`,
    bamboo: cane(-30, 15, [84, 44, 4, -36, -72]) + cane(26, 13, [78, 42, 6, -30, -62]) + cane(-2, 19, [94, 50, 4, -42, -92])
        + sprig(-36, -30, -62, 0.95) + sprig(34, -18, 58, 0.95) + sprig(10, -52, 36, 0.85) + sprig(-12, 8, -66, 0.8) + sprig(34, 32, 70, 0.75) + sprig(-36, 48, -74, 0.7),
    ocean: round(4, () => '<path d="M0 -62L11 -11L0 0Z" fill="#8fc4f4"/><path d="M0 -62L-11 -11L0 0Z" fill="#fff"/>', 45)
        + round(4, () => '<path d="M0 -96L15 -15L0 0Z" fill="#f3a51e"/><path d="M0 -96L-15 -15L0 0Z" fill="#fff0b0"/>')
        + '<circle r="70" fill="none" stroke="url(#pale)" stroke-width="2.6"/><circle r="9" fill="url(#au)"/>' + round(24, () => '<path d="M0 -70V-63" stroke="#fff" stroke-width="2"/>', 7.5),
    blossom: blossom(0, 0, 66, 0, 'dao') + round(5, (i) => blossom(0, -78, 15 + (i % 2) * 3, i * 31, 'dao'), 36) + round(10, () => '<circle cy="-90" r="3.4" fill="#ffd3de"/>', 18),
    lotus: mirror(petal(-84, 84, 18) + petal(-60, 96, 23)) + mirror(petal(-36, 106, 27)) + mirror(petal(-17, 114, 28)) + petal(0, 122, 31)
        + '<path d="M-84 62C-50 50 50 50 84 62C50 76 -50 76 -84 62Z" fill="url(#leaf)"/><path d="M-58 82C-30 76 30 76 58 82" stroke="#d6fff0" stroke-opacity=".8" stroke-width="3" fill="none" stroke-linecap="round"/>',
    moon: '<path d="M30 -82A84 84 0 1 0 76 40A70 70 0 0 1 30 -82Z" fill="url(#au)"/>' + star(38, -18, 24) + star(70, -48, 13) + star(4, -46, 10) + star(66, 8, 9) + cloud(26, 62, 1) + cloud(-42, 34, 0.66),
    tet: `${mirror(blossom(-62, 34, 24, 12, 'mai') + blossom(-74, -12, 15, 40, 'mai') + blossom(-38, 66, 14, 22, 'mai') + blossom(-56, -50, 10, 5, 'mai'))}
        ${lantern(0, -22, 1.06, ['#ffe9a0', '#f2442e', '#8d0f16'], 'lamp', 24)}`,
    drum: round(14, () => '<path d="M0 -44L7 -15L-7 -15Z" fill="url(#au)"/>') + '<circle r="17" fill="url(#au)"/>'
        + [50, 62, 92, 98].map((r) => `<circle r="${r}" fill="none" stroke="url(#au)" stroke-width="2.2"/>`).join('')
        + round(28, () => '<circle cy="-56" r="2.7" fill="url(#au)"/>') + round(6, () => `<g transform="translate(0 -77) scale(.62)">${bird}</g>`),
};
