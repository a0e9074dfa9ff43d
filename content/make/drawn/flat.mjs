// Prize wheel, ribbons, ornaments and the textures of light and confetti.
import { draw, each, gold, gradient, page, radial, suits } from './tools.mjs';

/**
 * Two gradients that several pictures share. Each SVG stands alone, so each one that names them
 * has to carry them in its own defs.
 */
const au = gradient('au', gold) + gradient('rim', ['#fff3b0', '#ffcf4a', '#e88a12', '#8a4306']);
/**
 * The filter area is three times the shape in both directions. The default margin of a tenth would
 * cut a soft edge off at a straight line.
 */
const blur = (id, by) => `<filter id="${id}" x="-1" y="-1" width="3" height="3"><feGaussianBlur stdDeviation="${by}"/></filter>`;
/**
 * Angles count clockwise from the top, hence the 90 degrees taken off. The result is text that
 * fits straight into a path: polar(226, 90) gives "226.00 0.00".
 */
const polar = (r, degrees) => { const a = (degrees - 90) * Math.PI / 180; return `${(r * Math.cos(a)).toFixed(2)} ${(r * Math.sin(a)).toFixed(2)}`; };

// ---------------------------------------------------------------- prize wheel: 12 fields, the first one on top

const fields = ['#ff4f5e', '#ffb21a', '#27b873', '#2f86f6', '#9b55f0', '#ff6fb5'];

/**
 * Drawn round the origin, which the viewBox puts in the middle of the picture, so turning the
 * finished image about its centre keeps the wheel in place.
 */
function disc() {
    // Field i reaches 15 degrees to either side of i * 30, which centres field 0 on the top. The
    // six colours go round twice, so opposite fields match.
    const slices = Array.from({ length: 12 }, (_, i) => {
        const colour = fields[i % fields.length];
        // The same slice is laid over itself with a shading from hub to edge, weaker on odd fields
        // so that neighbours differ in depth as well as in colour.
        return `<path d="M0 0L${polar(226, i * 30 - 15)}A226 226 0 0 1 ${polar(226, i * 30 + 15)}Z" fill="${colour}"/>
            <path d="M0 0L${polar(226, i * 30 - 15)}A226 226 0 0 1 ${polar(226, i * 30 + 15)}Z" fill="url(#depth)" opacity="${i % 2 ? 0.75 : 1}"/>`;
    }).join('');
    // The spokes lie on the borders between fields, at 15, 45, 75 degrees and so on. They are kept
    // apart from the slices because a later slice would cover half of an earlier spoke.
    const spokes = Array.from({ length: 12 }, (_, i) => `<path d="M0 0L${polar(226, i * 30 + 15)}" stroke="#fff2c0" stroke-width="3.5"/>`).join('');
    return page(512, 512, `<defs><radialGradient id="depth" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="226">
        <stop offset="0" stop-color="#000" stop-opacity=".3"/><stop offset=".4" stop-color="#fff" stop-opacity=".05"/><stop offset=".78" stop-color="#fff" stop-opacity=".24"/><stop offset="1" stop-color="#000" stop-opacity=".22"/></radialGradient></defs>
        ${slices}${spokes}`, '-256 -256 512 512');
}

/** The rim with its lamps and the hub: it stands still over the turning disc. */
function rim(lit) {
    // Lamps stand 15 degrees apart, beginning at 7.5, so each field has two and no lamp meets a
    // spoke while the disc is at rest.
    const lamps = Array.from({ length: 24 }, (_, i) => {
        // lit is 0 or 1 and picks the even or the odd lamps. It has to be a number, since the
        // comparison is strict.
        const [x, y] = polar(236, i * 15 + 7.5).split(' '), on = i % 2 === lit;
        return `${on ? `<circle cx="${x}" cy="${y}" r="13" fill="url(#glow)"/>` : ''}<circle cx="${x}" cy="${y}" r="6.5" fill="${on ? '#fffbe0' : '#ffb53a'}" stroke="#8a4306" stroke-width="1.5"/>`;
    }).join('');
    // Apart from the shading, the shine and the hub, the area over the disc stays transparent. The
    // gold ring is a stroke of 36 on radius 236, so it covers 218 to 254: it hides the edge of the
    // disc at 226 and still fits the half width of 256.
    return page(512, 512, `<defs>${au}${gradient('deep', ['#c8182c', '#7d0c18'])}${radial('glow', [['#fff6b0', 0, 0.95], ['#ffd84a', 1, 0]])}${radial('hub', ['#fff6c0', '#ffc93a', '#c8740c'], 0.4, 0.3, 0.75)}${blur('soft', 5)}
        <radialGradient id="inner" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="226"><stop offset=".88" stop-color="#000" stop-opacity="0"/><stop offset="1" stop-color="#000" stop-opacity=".5"/></radialGradient>
        <linearGradient id="shine" gradientUnits="userSpaceOnUse" x1="0" y1="-226" x2="0" y2="40"><stop offset="0" stop-color="#fff" stop-opacity=".34"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></linearGradient></defs>
        <circle r="226" fill="url(#inner)"/><path d="M-205 -60A214 214 0 0 1 205 -60A420 420 0 0 0 -205 -60Z" fill="url(#shine)"/>
        <circle r="236" fill="none" stroke="url(#rim)" stroke-width="36"/><circle r="236" fill="none" stroke="url(#deep)" stroke-width="22"/>
        <circle r="253" fill="none" stroke="#fff6c0" stroke-opacity=".7" stroke-width="1.5"/>${lamps}
        <circle r="56" cy="6" fill="#000" opacity=".45" filter="url(#soft)"/><circle r="54" fill="url(#rim)"/><circle r="45" fill="url(#deep)"/><circle r="38" fill="url(#hub)"/>
        <path d="${suits.S}" transform="translate(0 -1) scale(.042)" fill="#8a3f06"/><path d="${suits.S}" transform="translate(0 1) scale(.042)" fill="#ffe9a0" opacity=".55"/><path d="${suits.S}" transform="scale(.042)" fill="#a8530c"/>`, '-256 -256 512 512');
}

/**
 * The tip points down at 48, 118. The blurred copy lies 5 lower and is painted first, so that it
 * shows as a shadow.
 */
const pointer = page(96, 128, `<defs>${au}${gradient('red', ['#ff8a80', '#e8283c', '#960f20'])}${blur('soft', 4)}</defs>
    <path d="M48 118L16 54A36 36 0 1 1 80 54Z" transform="translate(0 5)" opacity=".4" filter="url(#soft)"/>
    <path d="M48 118L16 54A36 36 0 1 1 80 54Z" fill="url(#rim)"/><path d="M48 102L23 52A28 28 0 1 1 73 52Z" fill="url(#red)"/>
    <circle cx="48" cy="40" r="12" fill="url(#au)"/><path d="M27 32A24 24 0 0 1 60 17" fill="none" stroke="#fff" stroke-opacity=".6" stroke-width="5" stroke-linecap="round"/>`);

// ---------------------------------------------------------------- ribbons and ornaments

const ribbonColours = {
    gold: ['#fff0a0', '#ffc535', '#f08f14', '#a3560a'], red: ['#ff8a80', '#e8303f', '#b51226', '#6d0916'], green: ['#8cf0b4', '#25b36c', '#0f8049', '#06492a'],
    blue: ['#98ccff', '#3584f0', '#1b57c4', '#0d2f78'], purple: ['#d4a8ff', '#8f4ce4', '#6425b4', '#36106c'],
};

/** A title ribbon with folded tails. */
function ribbon([light, body, dark, fold]) {
    // The band covers x from 80 to 560. The tails run inward to 112, so the band must be painted
    // after them to hide their inner ends.
    const middle = 'M88 10Q320 -2 552 10Q560 10 560 18V84Q560 92 552 92Q320 80 88 92Q80 92 80 84V18Q80 10 88 10Z';
    const tail = 'M80 34L14 38Q6 38 10 45L28 76L10 107Q6 114 14 114L112 108V92Z';
    // Maps x to 640 - x: only the left tail is drawn by hand, and a change to it shows on both
    // sides.
    const mirrored = (x) => `${x}<g transform="translate(640 0) scale(-1 1)">${x}</g>`;
    return page(640, 128, `<defs>${gradient('body', [light, [body, 0.22], [dark, 1]])}${gradient('tail', [body, dark])}${gradient('edge', ['#fffbe0', '#ffd75a', '#c8780f'])}${blur('soft', 5)}</defs>
        <path d="${middle}" transform="translate(0 9)" opacity=".35" filter="url(#soft)"/>
        ${mirrored(`<path d="${tail}" fill="url(#tail)" stroke="url(#edge)" stroke-width="2.5" stroke-linejoin="round"/><path d="M112 90L112 108L80 91Z" fill="${fold}"/>`)}
        <path d="${middle}" fill="url(#body)" stroke="url(#edge)" stroke-width="4"/>
        <path d="M92 19Q320 7 548 19" fill="none" stroke="#fff" stroke-opacity=".55" stroke-width="3" stroke-linecap="round"/>
        <path d="M94 82Q320 70 546 82" fill="none" stroke="${fold}" stroke-opacity=".45" stroke-width="2" stroke-dasharray="7 5"/>`);
}

/**
 * One path for the shadow and the gold line, so the two can't drift apart.
 */
const scroll = 'M6 122V40Q6 6 40 6H122M18 122V50Q18 18 50 18H122M18 62C44 62 62 44 62 18M34 84C36 64 50 54 62 62C72 70 62 82 54 74M84 34C64 36 54 50 62 62';
const corner = page(128, 128, `<defs>${gradient('au', gold, 45)}${blur('soft', 2)}</defs><path d="${scroll}" transform="translate(1 3)" fill="none" stroke="#000" stroke-opacity=".5" stroke-width="4" stroke-linecap="round" filter="url(#soft)"/>
    <path d="${scroll}" fill="none" stroke="url(#au)" stroke-width="4" stroke-linecap="round"/><path d="${suits.D}" transform="translate(32 32) rotate(45) scale(.02)" fill="url(#au)"/>`);

/**
 * Both wedges belong to one path on purpose: the gradient spans the whole box of 512, so it fades
 * at the two outer ends. As separate paths, each wedge would fade at its inner end too. The gap
 * from 222 to 290 is for the suits.
 */
const divider = page(512, 32, `<defs><linearGradient id="line"><stop offset="0" stop-color="#ffc535" stop-opacity="0"/><stop offset=".35" stop-color="#ffd75a"/><stop offset=".65" stop-color="#ffd75a"/><stop offset="1" stop-color="#ffc535" stop-opacity="0"/></linearGradient>${gradient('au', gold)}</defs>
    <path d="M0 16L222 14.4V17.6ZM512 16L290 14.4V17.6Z" fill="url(#line)"/><path d="${suits.S}" transform="translate(256 16) scale(.026)" fill="url(#au)"/>
    <path d="${suits.D}" transform="translate(232 16) scale(.012)" fill="url(#au)"/><path d="${suits.D}" transform="translate(280 16) scale(.012)" fill="url(#au)"/>`);

/**
 * The same shapes are painted twice, first as a blurred shadow 4 lower, then in gold with an
 * outline. The gem is a smaller diamond over the middle one, which leaves a gold edge round it.
 */
const crest = page(256, 96, `<defs>${au}${radial('gem', ['#ffd0d0', '#f0354a', '#8d0f22'], 0.4, 0.3, 0.7)}${blur('soft', 3)}</defs>
    ${[['translate(0 4)', '#000', ' opacity=".4" filter="url(#soft)"'], ['', 'url(#rim)', ' stroke="#8a4306" stroke-width="1"']].map(([move, fill, more]) => `<g transform="${move}" fill="${fill}"${more}>
        <path d="M128 84C96 84 84 70 60 72C36 74 26 64 6 70C22 52 40 54 54 56C40 46 30 48 22 44C44 34 62 42 78 52C74 38 66 34 62 26C84 28 100 42 106 58Z"/><path d="M128 84C160 84 172 70 196 72C220 74 230 64 250 70C234 52 216 54 202 56C216 46 226 48 234 44C212 34 194 42 178 52C182 38 190 34 194 26C172 28 156 42 150 58Z"/>
        <path d="M128 6L156 46L128 90L100 46Z"/></g>`).join('')}<path d="M128 20L146 46L128 74L110 46Z" fill="url(#gem)"/><path d="M128 20L146 46H110Z" fill="#fff" opacity=".3"/>`);

// ---------------------------------------------------------------- light: white, so that the game can tint it

const glow = page(256, 256, `<defs>${radial('g', [['#fff', 0, 1], ['#fff', 0.18, 0.72], ['#fff', 0.42, 0.3], ['#fff', 0.7, 0.08], ['#fff', 1, 0]])}</defs><circle cx="128" cy="128" r="128" fill="url(#g)"/>`);
/**
 * Black, unlike the lights around it. The gradient follows the box of the ellipse and so is
 * flattened along with it.
 */
const shadow = page(256, 128, `<defs>${radial('g', [['#000', 0, 0.6], ['#000', 0.5, 0.32], ['#000', 0.8, 0.08], ['#000', 1, 0]])}</defs><ellipse cx="128" cy="64" rx="128" ry="64" fill="url(#g)"/>`);

/** A burst of beams, wide and narrow ones by turns. */
const rays = page(512, 512, `<defs><radialGradient id="g" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="252"><stop offset="0" stop-color="#fff" stop-opacity=".95"/><stop offset=".35" stop-color="#fff" stop-opacity=".5"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient>${blur('soft', 1.6)}</defs>
    <g fill="url(#g)" filter="url(#soft)">${Array.from({ length: 16 }, (_, i) => { const w = i % 2 ? 3.4 : 6.4, r = i % 2 ? 215 : 254; return `<path d="M0 0L${polar(r, i * 22.5 - w)}A${r} ${r} 0 0 1 ${polar(r, i * 22.5 + w)}Z"/>`; }).join('')}</g>`, '-256 -256 512 512');

/**
 * Two four-pointed stars over a soft glow: the long one reaches 62 from the middle, the short one
 * is turned by 45 degrees to fill the gaps.
 */
const spark = page(128, 128, `<defs>${radial('g', [['#fff', 0, 1], ['#fff', 0.4, 0.35], ['#fff', 1, 0]])}</defs><circle cx="64" cy="64" r="40" fill="url(#g)" opacity=".8"/>
    <path d="M64 2Q67 61 126 64Q67 67 64 126Q61 67 2 64Q61 61 64 2Z" fill="#fff"/><path d="M64 30Q66 62 98 64Q66 66 64 98Q62 66 30 64Q62 62 64 30Z" transform="rotate(45 64 64)" fill="#fff" opacity=".85"/>`);

/**
 * Ten points, 36 degrees apart, alternate between radius 54 and 26, beginning with a tip at the
 * top. The users of the text add the leading M and the closing Z.
 */
const starPath = Array.from({ length: 10 }, (_, i) => polar(i % 2 ? 26 : 54, i * 36)).join('L');
/**
 * The thick strokes with round joins are what blunt the tips. The darker copy has a wider stroke
 * and sits 3 lower, so it shows as a rim that is heavier below.
 */
const star = page(128, 128, `<defs>${gradient('au', ['#fff6b8', '#ffd23a', '#f79a12'])}</defs><g stroke-linejoin="round"><path d="M${starPath}Z" fill="#c8700c" stroke="#c8700c" stroke-width="14" transform="translate(0 3)"/><path d="M${starPath}Z" fill="url(#au)" stroke="url(#au)" stroke-width="11"/>
    <ellipse cx="-13" cy="-15" rx="5" ry="11" transform="rotate(38 -13 -15)" fill="#fff" opacity=".6"/></g>`, '-64 -66 128 128');

/**
 * Each circle gets the whole gradient for itself, and the layers add up where they overlap: the
 * cloud is dense in the middle and uneven at its edge.
 */
const smoke = page(256, 256, `<defs>${radial('g', [['#fff', 0, 0.5], ['#fff', 0.5, 0.26], ['#fff', 1, 0]])}</defs>
    ${[[128, 128, 96], [92, 104, 68], [166, 108, 72], [108, 164, 70], [160, 160, 62], [128, 84, 58]].map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}" fill="url(#g)"/>`).join('')}`);

/**
 * Clear up to 0.62 of the radius and brightest at 0.93, about 118 of 127, so only a ring shows,
 * softer on its inner side.
 */
const wave = page(256, 256, `<defs>${radial('g', [['#fff', 0.62, 0], ['#fff', 0.86, 0.5], ['#fff', 0.93, 1], ['#fff', 0.96, 0.5], ['#fff', 1, 0]])}</defs><circle cx="128" cy="128" r="127" fill="url(#g)"/>`);

/** Sixteen pieces of 32 x 32 side by side: squares, discs, streamers and curls in every colour. */
const confettiColours = ['#ff4f5e', '#ffc02e', '#2fc47c', '#3a97f5', '#a35cf2', '#ff7ac2', '#ff8a3d', '#fff3c0'];
const confetti = page(512, 32, Array.from({ length: 16 }, (_, i) => {
    // The colours repeat after eight pieces. Adding Math.floor(i / 8) moves the shape on by one in
    // the second half, so piece 0 is a square and piece 8 a streamer of the same colour. The curl
    // names its colour itself, because the group sets only the fill.
    const c = confettiColours[i % 8], shape = [
        `<rect x="-8" y="-8" width="16" height="16" rx="2" transform="rotate(18)"/><path d="M-8 -8H8L-8 8Z" transform="rotate(18)" fill="#fff" opacity=".28"/>`,
        `<rect x="-4" y="-13" width="8" height="26" rx="2" transform="rotate(-24)"/><rect x="-4" y="-13" width="8" height="12" rx="2" transform="rotate(-24)" fill="#fff" opacity=".25"/>`,
        '<circle r="8.5"/><circle r="4" cx="-2" cy="-3" fill="#fff" opacity=".35"/>',
        `<path d="M-11 7C-7 -9 -3 9 1 -2C4 -11 8 4 11 -7" fill="none" stroke="${c}" stroke-width="5" stroke-linecap="round"/>`,
    ][(i + Math.floor(i / 8)) % 4];
    // Moves the piece to the middle of its cell: piece 0 to x 16, piece 15 to x 496.
    return `<g transform="translate(${i * 32 + 16} 16)" fill="${c}">${shape}</g>`;
}).join(''));

// Each entry holds the SVG, the name below ui/ and the width, which equals the width the picture
// was drawn at. The two rims differ only in which lamps are lit, so showing them by turns makes
// the lamps blink.
await each([
    [disc(), 'wheel/disc', 512], [rim(0), 'wheel/rim-1', 512], [rim(1), 'wheel/rim-2', 512], [pointer, 'wheel/pointer', 96],
    ...Object.keys(ribbonColours).map((name) => [ribbon(ribbonColours[name]), `ribbon/${name}`, 640]),
    [corner, 'ornament/corner', 128], [divider, 'ornament/divider', 512], [crest, 'ornament/crest', 256],
    [glow, 'fx/glow', 256], [shadow, 'fx/shadow', 256], [rays, 'fx/rays', 512], [spark, 'fx/spark', 128], [star, 'fx/star', 128], [smoke, 'fx/smoke', 256], [wave, 'fx/wave', 256], [confetti, 'fx/confetti', 512],
], ([svg, name, width]) => draw(svg, [`ui/${name}.webp`, width]));
