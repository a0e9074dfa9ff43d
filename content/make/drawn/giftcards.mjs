// The cards that players send each other, without words: a small picture for lists and the whole card.
import { content, gradient, radial, save, sharp } from './tools.mjs';

/**
 * The size of the whole card in pixels. The middles in the table below count in the same units, so
 * x 320 is the centre line.
 */
const width = 640, height = 420;

/** Name, colours of the ground, of its pattern, and the things on it: picture, width, middle, turn. */
const cards = [
    ['flowers', ['#ffd9e6', '#ff8fb3'], ['object/bouquet', 230, 320, 205, 0], ['object/rose', 110, 120, 250, -18], ['object/tulip', 110, 520, 250, 18], ['object/cherry-blossom', 70, 90, 90, 0], ['object/cherry-blossom', 60, 560, 80, 20]],
    ['tea', ['#fdf0d2', '#e0b36b'], ['object/tea', 220, 300, 215, 0], ['object/moon-cake', 130, 500, 270, 0], ['object/bubble-tea', 110, 110, 230, -10], ['object/cherry-blossom', 60, 540, 90, 0]],
    ['luck', ['#ffe08a', '#e05a2b'], ['object/red-envelope', 210, 320, 205, -6], ['object/coin', 90, 130, 270, 0], ['object/coin', 70, 520, 290, 0], ['object/clover', 90, 520, 110, 14], ['object/lantern', 100, 110, 110, 0]],
    ['birthday', ['#d7f0ff', '#6aa8f0'], ['object/cake', 240, 320, 215, 0], ['object/balloon', 120, 110, 160, -8], ['object/balloon', 100, 540, 150, 10], ['object/party', 100, 520, 310, 0], ['object/gift', 90, 120, 310, 0]],
    ['friendship', ['#dffbe4', '#58b98a'], ['object/handshake', 230, 320, 215, 0], ['object/beer', 120, 120, 240, -8], ['object/sunflower', 110, 520, 240, 8], ['object/heart', 60, 320, 80, 0]],
    ['moon', ['#5a4fb8', '#1e1a52'], ['object/moon', 190, 320, 190, 0], ['object/lantern', 120, 120, 210, -6], ['object/moon-cake', 120, 520, 280, 0], ['object/sparkles', 90, 520, 100, 0]],
    ['love', ['#ffc4d4', '#d62f64'], ['object/heart', 230, 320, 205, 0], ['object/kiss', 110, 120, 270, -14], ['object/ring', 110, 520, 270, 10], ['object/rose', 90, 530, 100, 20], ['object/heart', 60, 110, 100, -12]],
    ['lotus', ['#e6f7f1', '#3fa89a'], ['object/lotus', 250, 320, 225, 0], ['object/lotus', 120, 110, 300, -6], ['object/lotus', 110, 540, 290, 8], ['object/sun', 90, 530, 90, 0]],
    ['champion', ['#fff1b8', '#e39a1a'], ['object/trophy', 230, 320, 205, 0], ['object/medal-gold', 110, 120, 240, -8], ['object/star-glowing', 110, 520, 230, 10], ['object/confetti-ball', 90, 120, 100, 0]],
    ['treasure', ['#cfe9ff', '#6a4fd0'], ['object/gem', 230, 320, 210, 0], ['object/crown', 130, 520, 250, 10], ['object/money-bag', 120, 120, 255, -8], ['object/sparkles', 80, 110, 90, 0], ['object/key', 90, 520, 100, 14]],
];

/**
 * The circles look scattered but come out the same on every run: multiples of 137 and 89 wrap
 * round the width and height, so circle 5 lies at 45, 25 with radius 15. The clip keeps the
 * corners outside the rounded card transparent, and the two frames are drawn after it, inset by 12
 * and 24.
 */
const ground = ([light, dark]) => `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><defs>${gradient('g', [light, dark])}${radial('l', [['#ffffff', 0, 0.75], ['#ffffff', 1, 0]])}
    <clipPath id="c"><rect width="${width}" height="${height}" rx="36"/></clipPath></defs><g clip-path="url(#c)"><rect width="100%" height="100%" fill="url(#g)"/>
    ${Array.from({ length: 24 }, (_, i) => `<circle cx="${(i * 137) % width}" cy="${(i * 89) % height}" r="${8 + (i % 4) * 7}" fill="#ffffff" opacity="0.1"/>`).join('')}
    <ellipse cx="${width / 2}" cy="${height / 2}" rx="280" ry="200" fill="url(#l)"/></g>
    <rect x="12" y="12" width="${width - 24}" height="${height - 24}" rx="26" fill="none" stroke="#ffffff" stroke-opacity="0.85" stroke-width="5"/>
    <rect x="24" y="24" width="${width - 48}" height="${height - 48}" rx="18" fill="none" stroke="#ffffff" stroke-opacity="0.4" stroke-width="2" stroke-dasharray="2 9" stroke-linecap="round"/></svg>`;

// After the name and the two ground colours, whatever is left in the row is a thing to lay on the
// card, so rows may differ in length.
for (const [name, colours, ...things] of cards) {
    const laid = [];
    // The first thing in a row is its largest, the main picture. It is moved to the end because
    // sharp paints in the order of the list, and it should lie over the smaller ones.
    for (const [thing, size, x, y, turn] of [...things.slice(1), things[0]]) {
        // The size bounds the longer side, before the turn. Turning then enlarges the picture, and
        // the new corners are filled with transparency.
        const picture = await sharp(`${content}/${thing}.webp`).resize(size, size, { fit: 'inside', kernel: 'lanczos3' }).rotate(turn, { background: '#00000000' }).png().toBuffer();
        // Measured from the finished buffer, since the turned box is larger than the size asked
        // for.
        const box = await sharp(picture).metadata();
        // Turns a middle into a corner: a box 110 wide with its middle at 320 starts at 265. sharp
        // takes only whole numbers here, hence the rounding.
        laid.push({ input: picture, left: Math.round(x - box.width / 2), top: Math.round(y - box.height / 2) });
    }

    // The card is flattened into a buffer before it is saved. In a single pipeline sharp would
    // resize the ground first and then composite the things at full size. Both files below start
    // from this buffer.
    const card = await sharp(Buffer.from(ground(colours))).composite(laid).png().toBuffer();
    await save(sharp(card), `gift/${name}.webp`, 88);
    // With null for the height the proportions stay, so 640 x 420 becomes 192 x 126.
    await save(sharp(card).resize(192, null, { kernel: 'lanczos3' }), `gift/${name}-small.webp`, 88);
}
