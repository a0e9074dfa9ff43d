// The name of the game, its mark and the application icon.
import { letterDefs, relief } from './letters.mjs';
import { draw, gold, gradient, outline, page, radial, suit } from './tools.mjs';

/**
 * The gradient au is for the tile of the icon; relief needs the rest.
 */
const defs = letterDefs() + `<defs>${gradient('au', gold)}</defs>`;
const name = outline('Velmora', 220, 0.012);
const pad = 34;
/**
 * The 16 more leave 50 below the letters. The shadow of a depth of 13 lies 20.8 lower, and with
 * the rim and three deviations of its blur it reaches about 47.
 */
const width = Math.round(name.width + 2 * pad), height = Math.round(name.height + 2 * pad + 16);
// The outline need not start at 0, so its corner is moved to the padding first.
await draw(page(width, height, `${defs}<g transform="translate(${pad - name.x1} ${pad - name.y1})">${relief(name.d, 13, 5.5)}</g>`), ['ui/logo.webp', width], ['ui/logo-small.webp', Math.round(width / 3)]);

/** The mark: a golden V before three cards. */
function mark() {
    // The upright card comes last and lies on top. The others turn about a point below them and
    // carry their suit 27 units further out, where it stays in sight.
    const cards = [['D', -25], ['C', 25], ['H', 0]].map(([s, turn]) => `<g transform="rotate(${turn} 128 236)">
        <rect x="80" y="34" width="96" height="136" rx="13" transform="translate(0 4)" opacity=".4" filter="url(#near)"/>
        <rect x="80" y="34" width="96" height="136" rx="13" fill="url(#paper)" stroke="#aab0be" stroke-width="1.2"/>${suit(s, turn < 0 ? 101 : turn > 0 ? 155 : 128, 62, turn ? 28 : 36)}</g>`).join('');
    const v = outline('V', 206);
    return `${cards}<g transform="translate(${128 - (v.x1 + v.x2) / 2} ${152 - (v.y1 + v.y2) / 2})">${relief(v.d, 10, 5)}</g>`;
}

const ground = `<defs>${gradient('paper', ['#ffffff', '#e6e9f0'])}<filter id="near" x="-.2" y="-.2" width="1.4" height="1.4"><feGaussianBlur stdDeviation="4"/></filter>
    ${radial('ground', ['#3fbd83', '#178055', '#073d2c'], 0.5, 0.35, 0.75)}
    ${radial('gloss', [['#fff', 0, 0.5], ['#fff', 1, 0]], 0.5, 0, 0.7)}</defs>`;
/**
 * Leaves a golden rim 9 wide.
 */
const tile = `<rect x="6" y="6" width="244" height="244" rx="56" fill="url(#au)"/><rect x="15" y="15" width="226" height="226" rx="48" fill="url(#ground)"/>
    <rect x="15" y="15" width="226" height="226" rx="48" fill="url(#gloss)" opacity=".6"/>`;

await draw(page(256, 256, defs + ground + mark()), ['ui/mark.webp', 256]);
// Read from the right: the point 128, 134 is shrunk towards and lands on 128, 126, so the cards'
// top edge at 34 comes to 42, inside the tile.
await draw(page(256, 256, defs + ground + tile + `<g transform="translate(128 126) scale(.84) translate(-128 -134)">${mark()}</g>`), ['ui/icon.png', 256], ['ui/icon-64.png', 64]);
