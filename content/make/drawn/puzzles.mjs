// The pictures of the puzzle event: 7 by 5 square fields, each with something of its own on it.
import { content, gradient, radial, save, sharp } from './tools.mjs';

const cell = 200, width = 7 * cell, height = 5 * cell;

/** Light, hills or water behind the things; then a row of things for each row of fields; then what stands in the middle of it all. */
const pictures = {
    market: {
        ground: `<defs>${gradient('s', ['#1b1450', '#5b2a86', '#e0568a', '#ffb36b'])}${radial('m', [['#fff6cf', 0, 0.9], ['#fff6cf', 1, 0]])}</defs>
            <rect width="${width}" height="${height}" fill="url(#s)"/><ellipse cx="1010" cy="110" rx="420" ry="300" fill="url(#m)"/>
            ${Array.from({ length: 9 }, (_, i) => `<path d="M${i * 160 - 20} 640v-${170 + (i * 67) % 120}l80 -60l80 60v${200}z" fill="${['#3b1d63', '#4a2475', '#2e1753'][i % 3]}"/>`).join('')}
            ${Array.from({ length: 7 }, (_, i) => `<path d="M${i * cell} 600h${cell}l-14 90h-${cell - 28}z" fill="${i % 2 ? '#ffd75a' : '#e0395a'}"/>`).join('')}
            <rect y="690" width="${width}" height="310" fill="#7a3b1f"/><path d="M0 800h${width}M0 905h${width}" stroke="#5c2a14" stroke-width="8"/>`,
        rows: [
            ['star', 'party', 'lantern', 'sparkles', 'kiss', 'moon', 'champagne'],
            ['heart', 'balloon', 'ferris-wheel', 'lantern', 'top-hat', 'moon-cake', 'star-glowing'],
            ['noodles', 'bun', 'pizza', 'ice-cream', 'corn', 'rice', 'strawberry'],
            ['bubble-tea', 'tea', 'cake', 'drum', 'coffee', 'cocktail', 'mango'],
            ['guitar', 'watermelon', 'teddy-bear', 'dice', 'gift', 'microphone', 'confetti-ball'],
        ],
        hero: ['ui/mascot', 430, 700, 560],
    },
    pond: {
        ground: `<defs>${gradient('s', ['#8fd6ff', '#d9f6ff', '#fff3c9'])}${gradient('w', ['#5cc7c0', '#1f7f8f', '#0f4f6b'])}</defs>
            <rect width="${width}" height="${height}" fill="url(#s)"/><path d="M0 380Q250 200 520 360T1040 330T1400 380V1000H0z" fill="#7fcf7a"/><path d="M0 430Q340 300 700 420T1400 410V1000H0z" fill="#4aa566"/>
            <path d="M0 480H1400V1000H0z" fill="url(#w)"/>${Array.from({ length: 26 }, (_, i) => `<ellipse cx="${(i * 211) % 1400}" cy="${510 + (i * 97) % 470}" rx="${50 + (i * 13) % 60}" ry="9" fill="#fff" opacity="0.22"/>`).join('')}`,
        rows: [
            ['sun', 'rainbow', 'cherry-blossom', 'umbrella-beach', 'star', 'rainbow', 'palm-tree'],
            ['palm-tree', 'house', 'sunflower', 'tulip', 'castle', 'hibiscus', 'christmas-tree'],
            ['lotus', 'duck', 'rose', 'lotus', 'tea', 'bouquet', 'seedling'],
            ['fish', 'egg', 'clover', 'sunflower', 'corn', 'bucket', 'watermelon'],
            ['sandal', 'mango', 'lotus', 'strawberry', 'boot', 'ice-cream', 'broom'],
        ],
        hero: ['object/lotus', 400, 700, 560],
    },
    treasure: {
        ground: `<defs>${gradient('s', ['#2a0f4a', '#6d1f6b', '#b8332f'])}${radial('m', [['#ffe9a0', 0, 1], ['#ffb13b', 0.5, 0.6], ['#ffb13b', 1, 0]])}</defs>
            <rect width="${width}" height="${height}" fill="url(#s)"/><ellipse cx="700" cy="520" rx="700" ry="520" fill="url(#m)"/>
            ${Array.from({ length: 24 }, (_, i) => `<path d="M700 520L${700 + 1300 * Math.cos(i * Math.PI / 12)} ${520 + 1300 * Math.sin(i * Math.PI / 12)}L${700 + 1300 * Math.cos(i * Math.PI / 12 + 0.13)} ${520 + 1300 * Math.sin(i * Math.PI / 12 + 0.13)}z" fill="#fff" opacity="0.09"/>`).join('')}`,
        rows: [
            ['crown', 'dragon', 'gem', 'trophy', 'key', 'top-hat', 'ring'],
            ['money-bag', 'coin', 'map', 'sword', 'crystal-ball', 'telescope', 'compass'],
            ['medal-gold', 'shield', 'gem', 'star-glowing', 'purse', 'magic-wand', 'medal-silver'],
            ['scroll', 'key-old', 'bomb', 'crown', 'red-envelope', 'lock-key', 'hourglass'],
            ['piggy', 'banknote', 'bank', 'ticket', 'eight-ball', 'firecracker', 'magnet'],
        ],
        hero: ['ui/farm/pig-gold', 440, 700, 540],
    },
};

const piece = async (address, size, x, y, turn) => {
    const picture = await sharp(`${content}/${address}.webp`).resize(Math.round(size), Math.round(size), { fit: 'inside', kernel: 'lanczos3' }).rotate(turn, { background: '#00000000' }).png().toBuffer();
    const box = await sharp(picture).metadata();
    return { input: picture, left: Math.round(x - box.width / 2), top: Math.round(y - box.height / 2) };
};

for (const [name, { ground, rows, hero }] of Object.entries(pictures)) {
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${ground}</svg>`;
    const things = await Promise.all(rows.flatMap((row, r) => row.map((thing, c) => {
        const i = r * 7 + c;
        return piece(`object/${thing}`, 168 + (i * 37) % 50, c * cell + 100 + ((i * 53) % 41) - 20, r * cell + 100 + ((i * 71) % 37) - 18, ((i * 29) % 31) - 15);
    })));
    const whole = await sharp({ create: { width: width + 400, height: height + 400, channels: 4, background: '#000000' } })
        .composite([{ input: Buffer.from(svg), left: 200, top: 200 }, ...[...things, await piece(...hero, 0)].map((t) => ({ ...t, left: t.left + 200, top: t.top + 200 }))]).png().toBuffer();
    await save(sharp(whole).extract({ left: 200, top: 200, width, height }).resize(1050, 750, { kernel: 'lanczos3' }), `puzzle/${name}.webp`, 90);
}
