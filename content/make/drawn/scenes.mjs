// Backgrounds that lie under the interface: calm, dark towards the edges, light where the eye should go.
import { radial, suit } from './tools.mjs';
import { field } from './pixels.mjs';
import { W, H, blossom, cardTable, felt, lantern, scene, stage, weave } from './room.mjs';

/** The sign in the middle of the table: four suits in a laurel of loops. */
const ornament = stage(`<g transform="translate(640 318)" fill="none" stroke="#fff" stroke-width="2.2">
    ${Array.from({ length: 12 }, (_, i) => `<ellipse rx="128" ry="34" transform="rotate(${i * 15})" stroke-opacity=".55" stroke-width="1.5"/>`).join('')}
    <circle r="74" fill="#000" stroke="none"/><circle r="74"/><circle r="67" stroke-width="1.2"/><circle r="136" stroke-width="2.4"/><circle r="143" stroke-width="1"/>
    ${[-1, 1].map((side) => `<g transform="scale(${side} 1)"><path d="M150 0C190 -34 228 -30 268 0C228 30 190 34 150 0Z"/><path d="M176 0C200 -14 222 -14 246 0C222 14 200 14 176 0Z" fill="#fff" fill-opacity=".6"/><circle cx="282" r="4" fill="#fff"/><circle cx="296" r="2.6" fill="#fff"/></g>`).join('')}</g>
    ${[['S', 0, -33, 44], ['H', -33, 2, 38], ['C', 33, 2, 41], ['D', 0, 36, 41]].map(([s, x, y, h]) => suit(s, 640 + x, 318 + y, h, '#fff')).join('')}`);

/**
 * Each call multiplies the kept seed and returns it as a fraction between 0 and 1, reaching
 * neither. The same seed repeats the same picture, so adding, removing or reordering calls changes
 * everything drawn after them. A seed of 0 would stay 0 for good.
 */
const random = (seed) => () => { seed = (seed * 16807) % 2147483647; return seed / 2147483647; };

/** Soft discs of light out of focus. */
function bokeh(seed, count, colours, keepClear = 300) {
    const next = random(seed);
    return Array.from({ length: count }, () => {
        // Squaring favours small discs: a draw of 0.5 gives 6 + 0.25 * 46 = 17.5, and the largest
        // stay under 52. The colour index can't run past the list because a draw stays below 1.
        const x = next() * 1280, y = next() * 720, r = 6 + next() ** 2 * 46, c = colours[Math.floor(next() * colours.length)];
        // Inside an ellipse around the middle, 480 units to each side and 300 up and down by
        // default, discs keep 30 percent of their strength so that they don't disturb what lies on
        // top.
        const away = Math.hypot((x - 640) / 1.6, y - 340) > keepClear ? 1 : 0.3;
        return `<circle cx="${x}" cy="${y}" r="${r}" fill="${c}" fill-opacity="${(0.05 + next() * 0.1) * away}" stroke="${c}" stroke-opacity="${0.12 * away}" stroke-width="1.2"/>`;
    }).join('');
}

const stars = (seed, count) => {
    const next = random(seed);
    return Array.from({ length: count }, () => {
        // The powers push stars upwards and make big ones rare. A draw of 0.5 puts a star at about
        // 211 instead of 320, and none reaches below 640.
        const x = next() * 1280, y = next() ** 1.6 * 640, r = 0.5 + next() ** 3 * 1.8;
        return `<circle cx="${x}" cy="${y}" r="${r}" fill="#fff" fill-opacity="${0.25 + next() * 0.6}"/>`;
    }).join('');
};

/** A flowering branch that grows from the origin towards the right. */
function branch(seed, kind) {
    // Wood and flowers are collected apart, so that joining them at the end lays all flowers over
    // all the wood.
    const next = random(seed), wood = [], flowers = [];
    const grow = (x, y, angle, length, width) => {
        const bend = angle + (next() - 0.5) * 0.5, ex = x + Math.cos(bend) * length, ey = y + Math.sin(bend) * length;
        wood.push(`<path d="M${x} ${y}Q${(x + ex) / 2 + (next() - 0.5) * 14} ${(y + ey) / 2 + (next() - 0.5) * 14} ${ex} ${ey}" stroke="#4a1d16" stroke-width="${width}" stroke-linecap="round" fill="none"/>`);
        // Flowers grow on thin pieces. The main stem goes 12, 8.9, 6.6, so its third piece is the
        // first to bloom, while a side shoot from the first piece, at 6.7, blooms at once.
        if (width < 7) {
            const many = 1 + Math.floor(next() * 3);
            // A turn of up to 72 degrees is enough, as five equal petals look the same after that.
            for (let i = 0; i < many; i++) { flowers.push(blossom(ex + (next() - 0.5) * 34, ey + (next() - 0.5) * 34, 9 + next() * 11, next() * 72, kind)); }
            for (let i = 0; i < 2; i++) { flowers.push(`<circle cx="${x + (ex - x) * next() + 5}" cy="${y + (ey - y) * next() - 4}" r="${3 + next() * 2}" fill="url(#${kind})"/>`); }
        }
        // This ends the recursion: width shrinks by at least a quarter at each call, so the main
        // stem stops after its seventh piece, at about 1.97.
        if (width < 2.2) { return; }
        grow(ex, ey, bend + (next() - 0.5) * 0.3, length * 0.84, width * 0.74);
        if (next() < 0.75) { grow(ex, ey, bend + (next() < 0.5 ? -1 : 1) * (0.5 + next() * 0.4), length * 0.66, width * 0.56); }
    };
    grow(0, 0, 0, 92, 12);
    return wood.join('') + flowers.join('');
}

/** Steep islands in the mist, one row of them. */
function islands(seed, y, tall, colour, mist, id) {
    const next = random(seed);
    let d = `M-20 720V${y}`;
    for (let x = -20; x < 1300;) {
        // Within 300 units of the middle the islands drop to 45 percent of their height and leave
        // the view open. lean says how far along its width the peak stands.
        const w = 50 + next() * 110, h = tall * (0.35 + next() * 0.65) * (Math.abs(x + w / 2 - 640) > 300 ? 1 : 0.45), lean = 0.3 + next() * 0.35;
        // S mirrors the control point before it, so the outline passes over the peak without a
        // kink. The island ends up to 8 units above the base line.
        d += `C${x + w * 0.1} ${y - h * 0.5} ${x + w * (lean - 0.14)} ${y - h} ${x + w * lean} ${y - h}S${x + w * 0.86} ${y - h * 0.55} ${x + w} ${y - next() * 8}`;
        // The loop header has no step, so x moves on here. In four cases of ten a flat gap of up
        // to 90 units follows, and the next line brings the outline back to the base.
        x += w + (next() < 0.4 ? next() * 90 : 0);
        d += `L${x} ${y}`;
    }
    // The gradient is set in picture units, so all islands in a row turn to mist at the same
    // height. The id must be unique within the scene.
    return `<defs><linearGradient id="${id}" gradientUnits="userSpaceOnUse" x1="0" y1="${y - tall}" x2="0" y2="${y + 4}">
        <stop offset="0" stop-color="${colour}"/><stop offset="1" stop-color="${mist}"/></linearGradient></defs><path d="${d}V${y}H-20Z" fill="url(#${id})"/>`;
}

/** A full moon with its glow, and its light on the water. Panels cover a screen from 92 to 700: neither may look out beside them. */
const moon = (x, y, r) => `<defs>${radial('moon', ['#fffdf0', '#ffeec2', '#f3cf9a'], 0.4, 0.38, 0.7)}${radial('halo', [['#ffe6c0', 0, 0.5], ['#d9a6ff', 0.35, 0.2], ['#a070ff', 1, 0]])}</defs>
    <circle cx="${x}" cy="${y}" r="${r * 4}" fill="url(#halo)"/><circle cx="${x}" cy="${y}" r="${r}" fill="url(#moon)"/>
    <g fill="#d9a877" fill-opacity=".28"><circle cx="${x - r * 0.3}" cy="${y + r * 0.2}" r="${r * 0.2}"/><circle cx="${x + r * 0.35}" cy="${y - r * 0.25}" r="${r * 0.14}"/><circle cx="${x + r * 0.2}" cy="${y + r * 0.5}" r="${r * 0.11}"/></g>
    ${Array.from({ length: 6 }, (_, i) => `<rect x="${x - 46 + i * 3 + (i % 2) * 12}" y="${666 + i * 6}" width="${92 - i * 6 - (i % 2) * 10}" height="2" rx="1" fill="#ffe6c0" fill-opacity="${0.3 - i * 0.025}"/>`).join('')}`;

/**
 * Drawn once, before the scenes that share it.
 */
const pattern = await field(weave, W, H);
const sign = await field(ornament, W, H);
const green = ['#37a873', '#1d8458', '#0e5c41', '#083a2c', '#04211a'];
const room = felt({ colours: ['#14664a', '#0e5540', '#083c2d', '#05291f', '#031a14'], at: [640, 330], reach: [860, 520], pattern });

await scene('lobby', felt({ colours: green, pattern }));
// No rail is named, so cardTable falls back to oak.
await scene('table', cardTable(room, ['#2bab75', '#1c9263', '#137650', '#0d5c40'], sign));
await scene('splash', felt({ colours: ['#4cc489', '#1f8f60', '#0c5a40', '#06342a', '#021812'], at: [640, 300], reach: [800, 560], raysBy: 26, pattern }), bokeh(11, 46, ['#ffe28a', '#8ff0c0', '#fff']));
await scene('warm', felt({ colours: ['#f2a24a', '#c9642c', '#8d351f', '#541a18', '#2a0b10'], at: [640, 250], reach: [860, 600], raysBy: 16, pattern }), bokeh(5, 34, ['#ffd98a', '#ffb45e']));
// Rows go from far and tall to near and low, each over the one before. The water then covers their
// feet, and the moon comes last because its reflection lies on the water.
await scene('night', felt({ colours: ['#8a55d8', '#5a2fa8', '#351a78', '#1c0e4a', '#0c0628'], at: [640, 320], reach: [840, 560], weaveBy: 0, grain: 2.5, raysBy: 8, pattern }),
    stars(3, 200) 
    + islands(8, 640, 170, '#43268c', '#5330a6', 'i1') + islands(31, 650, 120, '#301872', '#41248c', 'i2') + islands(77, 662, 80, '#1f0d55', '#2c1668', 'i3')
    + '<rect y="661" width="1280" height="60" fill="#190a48"/>' + moon(1060, 148, 40));
// The second branch is mirrored so that it grows in from the right. The lanterns' default cords
// are long enough to leave the picture at the top.
await scene('tet', felt({ colours: ['#ef5a3c', '#cf2f2c', '#9f1722', '#680b1a', '#36050f'], at: [640, 300], reach: [840, 580], raysBy: 10, pattern }),
    bokeh(9, 26, ['#ffd98a', '#ff9a6a'])
    + `<g filter="url(#soft)"><g transform="translate(-20 40) rotate(24) scale(.85)">${branch(12, 'mai')}</g><g transform="translate(1300 30) scale(-.85 .85) rotate(24)">${branch(41, 'dao')}</g></g>`
    + `<g filter="url(#soft)">${lantern(112, 214, 0.8, ['#ffe9a0', '#f2442e', '#8d0f16'], 'l1')}${lantern(1176, 250, 0.92, ['#ffe9a0', '#f2442e', '#8d0f16'], 'l2')}</g>`);
