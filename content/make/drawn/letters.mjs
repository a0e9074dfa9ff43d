// Thick shining letters, for the logo and for the words that a game calls out.
import { gradient } from './tools.mjs';

/**
 * In face a stop is a colour and its place from 0 to 1, dark until 0.85 and lighter again at the
 * end.
 */
const styles = {
    gold: { face: [['#fffbe0', 0], ['#ffe680', 0.3], ['#ffc02e', 0.55], ['#f58a12', 0.85], ['#ffb43a', 1]], side: ['#c46a0c', '#6b2d06'], rim: '#4a1d04' },
    green: { face: [['#f4ffe0', 0], ['#b8f582', 0.3], ['#5fd64f', 0.55], ['#1f9e3f', 0.85], ['#52c65a', 1]], side: ['#1c7a36', '#0b4420'], rim: '#06301a' },
    silver: { face: [['#ffffff', 0], ['#dfe9f5', 0.3], ['#a9bdd6', 0.55], ['#6b84a6', 0.85], ['#9ab0cb', 1]], side: ['#4b617f', '#26364d'], rim: '#17212f' },
};

/**
 * The ids are the same for every style, so one document can hold the letters of one style. In
 * bevel the blurred alpha serves as a height map, its shine is cut to the letters, and three
 * quarters of it is added to the untouched face.
 */
export const letterDefs = (style = 'gold') => `<defs>${gradient('face', styles[style].face)}${gradient('side', styles[style].side)}
    <filter id="shadow" x="-.2" y="-.3" width="1.4" height="1.8"><feGaussianBlur stdDeviation="7"/></filter>
    <filter id="bevel" x="-.05" y="-.05" width="1.1" height="1.1">
        <feGaussianBlur in="SourceAlpha" stdDeviation="2.6" result="soft"/>
        <feSpecularLighting in="soft" surfaceScale="5" specularConstant="1.1" specularExponent="38" lighting-color="#fffdf0" result="light"><feDistantLight azimuth="250" elevation="36"/></feSpecularLighting>
        <feComposite in="light" in2="SourceAlpha" operator="in" result="lit"/>
        <feComposite in="SourceGraphic" in2="lit" operator="arithmetic" k2="1" k3=".75"/>
    </filter></defs>`;

/** Letters with a dark rim, a thick side and a shining face. Needs the definitions of the same style in the document. */
export function relief(d, depth, rim, style = 'gold') {
    // The deepest copy comes first: a depth of 13 gives shifts of 13 down to 1. The paths carry no
    // paint, so the same string serves for both rim and side.
    const side = Array.from({ length: depth }, (_, i) => `<path d="${d}" transform="translate(0 ${depth - i})"/>`).join('');
    const dark = styles[style].rim;
    // A stroke lies half outside its outline: a rim of 5.5 reaches 5.5 out and the side 1.925,
    // which leaves a dark band between them.
    return `<g transform="translate(0 ${depth * 1.6})" filter="url(#shadow)" opacity=".55"><path d="${d}" stroke="#000" stroke-width="${rim * 2}" stroke-linejoin="round"/></g>
        <g fill="${dark}" stroke="${dark}" stroke-width="${rim * 2}" stroke-linejoin="round">${side}<path d="${d}"/></g>
        <g fill="url(#side)" stroke="url(#side)" stroke-width="${rim * 0.7}" stroke-linejoin="round">${side}</g>
        <path d="${d}" fill="url(#face)" filter="url(#bevel)"/>`;
}
