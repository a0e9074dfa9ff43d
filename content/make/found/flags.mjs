// Round flags of the languages: content/flag/vn.webp and gb.webp, 96 px.
import { emptyFolder, fromSvg, load, writePicture } from './tools.mjs';

const { icons, width } = load('@iconify-json/circle-flags/icons.json');

emptyFolder('flag');
for (const country of ['vn', 'gb']) {
    // The set gives only the inside of each drawing, so the svg element is built round it. Its one
    // width serves both sides, which suits square icons.
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${width}" viewBox="0 0 ${width} ${width}">${icons[country].body}</svg>`;
    await writePicture(`flag/${country}.webp`, fromSvg(svg, 96));
}
console.log('2 flags');
