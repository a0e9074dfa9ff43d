// Three photographs as people take them on holiday, for players whose portrait comes from another place: content/photo/NAME.webp, 720 px.
import { pathToFileURL } from 'node:url';
import { emptyFolder, packageFile, sharp, writePicture } from './tools.mjs';

const size = 720;
/**
 * import takes a file URL here because a bare Windows path such as C:\ would be read as a
 * protocol.
 */
const library = (name) => import(pathToFileURL(packageFile(`${name}/lib/index.js`)));
/**
 * toonHead stays a whole module, since createAvatar wants the style with all its exports.
 */
const [{ createAvatar }, toonHead] = await Promise.all([library('@dicebear/core'), library('@dicebear/toon-head')]);

/**
 * Spreads the colours evenly: three land at 0, 0.5 and 1. At least two are needed, as one would
 * divide by zero. The id is fixed, so a document can hold one sky.
 */
const sky = (...colours) => `<defs><linearGradient id="s" x2="0" y2="1">${colours.map((c, i) => `<stop offset="${i / (colours.length - 1)}" stop-color="${c}"/>`).join('')}</linearGradient></defs><rect width="720" height="720" fill="url(#s)"/>`;

/** A row of hills, or of rocks in the sea, from left to right. */
const hills = (colour, foot, ...tops) => `<path fill="${colour}" d="M0 720V${foot}${tops.map(([x, y, w]) => `L${x - w} ${foot}C${x - w * 0.5} ${foot} ${x - w * 0.45} ${y} ${x} ${y}S${x + w * 0.5} ${foot} ${x + w} ${foot}`).join('')}L720 ${foot}V720Z"/>`;
/**
 * Remainders scatter the 22 glints the same way on every run. They grow thicker towards the
 * viewer; with y = 438 the last starts at 719, just inside the picture.
 */
const water = (colour, y, light) => `<rect y="${y}" width="720" height="720" fill="${colour}"/>${Array.from({ length: 22 }, (_, i) => `<rect x="${(i * 211) % 640}" y="${y + 8 + i * 13}" width="${60 + (i * 47) % 130}" height="${2 + i / 6}" rx="2" fill="${light}" opacity=".5"/>`).join('')}`;
/**
 * Each band reaches down to the bottom and the next, about 38 lower, covers it, so only a strip of
 * each shows. Reversing the order would hide them.
 */
const terraces = Array.from({ length: 9 }, (_, i) => `<path d="M0 ${400 + i * 38}Q180 ${360 + i * 38} 360 ${404 + i * 36}T720 ${380 + i * 38}V720H0Z" fill="${['#cfe36a', '#a8d053', '#86bd48', '#e3d86a'][i % 4]}" stroke="#5e8f35" stroke-width="3"/>`).join('');
/**
 * Scattered by remainders too: lamp 1 sits at 210, 150 with radius 27 and opacity 0.48. Centres
 * stay above 520.
 */
const lamps = Array.from({ length: 34 }, (_, i) => `<circle cx="${(i * 173 + i * i * 37) % 720}" cy="${(i * 97 + i * i * 53) % 520}" r="${14 + (i * 13) % 34}" fill="${['#ffb347', '#ff6f61', '#ffe08a', '#7fd6ff'][i % 4]}" opacity="${0.35 + (i % 4) * 0.13}"/>`).join('');

/**
 * Later parts of a ground cover earlier ones, so the farthest comes first. Lists with one entry,
 * and probabilities of 0 or 100, leave the avatar library no choice.
 */
const photos = {
    bay: {
        ground: sky('#ff9e7a', '#ffc98f', '#ffe9c0') + '<circle cx="560" cy="300" r="54" fill="#fff6dc"/>' + hills('#c78592', 430, [120, 230, 110], [420, 300, 90], [640, 250, 100])
            + hills('#8f5f7d', 440, [30, 300, 90], [260, 340, 70], [690, 320, 80]) + water('#e39a86', 438, '#fff1cf'),
        person: { skinColor: ['f1c3a5'], hairColor: ['2c1b18'], hair: ['sideComed'], rearHair: ['longWavy'], rearHairProbability: 100, beardProbability: 0, eyes: ['happy'], mouth: ['laugh'], clothes: ['tShirt'], clothesColor: ['e8e9e6'] },
    },
    terraces: {
        ground: sky('#58b7f0', '#bfe6fb', '#eaf7ff') + hills('#7fa9b8', 400, [140, 210, 190], [470, 170, 230], [700, 250, 150]) + hills('#5c9a6b', 420, [40, 300, 170], [330, 320, 190], [650, 290, 180]) + terraces,
        person: { skinColor: ['e3ac86'], hairColor: ['1d1a1a'], hair: ['undercut'], rearHairProbability: 0, beardProbability: 0, eyes: ['wide'], mouth: ['smile'], clothes: ['openJacket'], clothesColor: ['b11f1f'] },
    },
    lanterns: {
        ground: sky('#1b1440', '#3a1e58', '#6b2a4f') + lamps,
        person: { skinColor: ['ffdcc2'], hairColor: ['1d1a1a'], hair: ['bun'], rearHair: ['shoulderHigh'], rearHairProbability: 100, beardProbability: 0, eyes: ['wink'], mouth: ['smile'], clothes: ['turtleNeck'], clothesColor: ['eab308'] },
    },
};

emptyFolder('photo');
for (const [name, { ground, person }] of Object.entries(photos)) {
    // A density of 144 is twice the usual 72, so a 720 px drawing is rendered at 1440 and scaled
    // down smoothly.
    const picture = (svg, width) => sharp(Buffer.from(svg), { density: 144 }).resize(width, width, { kernel: 'lanczos3' });
    // Only the landscape is blurred, so the person in front stays sharp.
    const back = await picture(`<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}">${ground}</svg>`, size).blur(5).png().toBuffer();
    // The empty backgroundColor leaves the ground clear for the landscape to show through.
    const front = await picture(createAvatar(toonHead, { ...person, eyebrows: ['happy'], backgroundColor: [] }).toString(), 640).png().toBuffer();
    // 640 px at left 40 leaves 40 on either side, and top 80 makes the bust end exactly at the
    // lower edge.
    await writePicture(`photo/${name}.webp`, sharp(back).composite([{ input: front, left: 40, top: 80 }]), 90);
}
console.log(`${Object.keys(photos).length} photographs`);
