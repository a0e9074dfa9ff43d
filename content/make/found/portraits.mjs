// People and animals for the round rings: content/portrait/01.webp to 80.webp and animal-NAME.webp, 192 px.
import { pathToFileURL } from 'node:url';
import { emptyFolder, fluent, fromSvg, packageFile, sharp, table, writePicture } from './tools.mjs';

const size = 192;
const count = 80;
const library = (name) => import(pathToFileURL(packageFile(`${name}/lib/index.js`)));
const [{ createAvatar }, toonHead] = await Promise.all([library('@dicebear/core'), library('@dicebear/toon-head')]);

// Light above, full colour below
const grounds = [
    ['ffd36e', 'ff9a3c'], ['8fe3ff', '3aa0ff'], ['c8f7a6', '4cc35a'], ['ffc1d9', 'ff6fa3'],
    ['d9c8ff', '8d6bff'], ['a8fff0', '22b8a6'], ['ffb8a8', 'ff5f57'],
];
/**
 * Nine colours against four clothes: the same pair returns only after 36 turns.
 */
const clothesColors = ['b11f1f', '0b3286', 'e8e9e6', '147f3c', '731ac3', 'eab308', '2a2d3a', 'ec4899', 'f97316'];
const clothes = ['shirt', 'tShirt', 'turtleNeck', 'openJacket'];

// Skin and hair that go together
const looks = [
    ['ffdcc2', '1d1a1a'], ['f1c3a5', '2c1b18'], ['e3ac86', '1d1a1a'], ['ffdcc2', '724133'], ['c68e7a', '2c1b18'],
    ['f1c3a5', 'a55728'], ['f1c3a5', '1d1a1a'], ['a36b4f', '1d1a1a'], ['ffdcc2', 'd6a25a'], ['e3ac86', '4a2c20'], ['ffdcc2', '4a2c20'],
];

// Faces that look at you, most of them; each list has its own length, so that the parts never fall into step
const eyes = ['wide', 'happy', 'wide', 'wink', 'happy', 'wide', 'bow'];
const mouths = ['smile', 'laugh', 'laugh', 'smile', 'laugh'];
/**
 * Front and rear hair are picked as a pair, so a new front style has to name its rear hair too.
 */
const womensHair = [
    ['bun', 'longStraight'], ['sideComed', 'shoulderHigh'], ['sideComed', 'longWavy'], ['bun', 'neckHigh'],
    ['sideComed', 'longStraight'], ['bun', 'longWavy'], ['sideComed', 'neckHigh'],
];
const mensHair = ['sideComed', 'undercut', 'spiky'];
/**
 * null means no beard; three of the eleven entries bring one.
 */
const beards = [null, null, 'chinMoustache', null, null, 'fullBeard', null, null, null, 'moustacheTwirl', null];

// The set has nothing to put on: these are drawn over it, on its field of 768 with the eyes at 308 and 460, 410
const glasses = (shape, fill, edge) => `<g fill="${fill}" stroke="${edge}" stroke-width="10" stroke-linecap="round">
    ${[308, 460].map((x) => `<g transform="translate(${x} 412)">${shape}</g>`).join('')}
    <path fill="none" d="M366 404q18 -14 36 0M250 402l-30 -8M518 402l30 -8"/></g>`;
/**
 * Drawn round 0, 0, for glasses moves it to each eye. A radius of 58 puts the rims at 250, 366,
 * 402 and 518, where the bridge and the side pieces begin; another width needs that path changed
 * too.
 */
const round = '<circle r="58"/>';
const square = '<rect x="-60" y="-46" width="120" height="94" rx="24"/>';
const extras = {
    round: glasses(round, '#ffffff1c', '#2b2430'),
    gold: glasses(round, '#ffffff1c', '#c98a1b'),
    square: glasses(square, '#ffffff1c', '#7a1f2b'),
    sun: glasses(square, '#1d2233', '#10131f') + '<path d="M275 392l26 -8M427 392l26 -8" stroke="#ffffff90" stroke-width="9" stroke-linecap="round"/>',
    headphones: `<path d="M206 400C186 40 582 40 562 400" fill="none" stroke="#2a2d3a" stroke-width="26"/>
        <path d="M212 330C220 70 548 70 556 330" fill="none" stroke="#ffffff40" stroke-width="6"/>
        <rect x="176" y="352" width="56" height="116" rx="26" fill="#ff5470" stroke="#2a2d3a" stroke-width="5"/>
        <rect x="536" y="352" width="56" height="116" rx="26" fill="#ff5470" stroke="#2a2d3a" stroke-width="5"/>`,
    leafHat: `<defs><linearGradient id="straw" x1="0" x2="1"><stop offset="0" stop-color="#fff0c0"/><stop offset=".55" stop-color="#f3d28c"/><stop offset="1" stop-color="#cf9d4e"/></linearGradient></defs>
        <path d="M384 34C400 34 660 262 676 296C640 340 128 340 92 296C108 262 368 34 384 34Z" fill="url(#straw)" stroke="#8a5a22" stroke-width="4"/>
        <path d="M300 112Q384 136 468 112M226 178Q384 220 542 178M152 244Q384 304 616 244" fill="none" stroke="#b98638" stroke-width="4" opacity=".7"/>`,
};
/**
 * Keyed by portrait number, 20 of the 80. Even numbers are women and odd ones men, so moving an
 * entry by one changes who wears it.
 */
const worn = { 5: 'round', 8: 'leafHat', 12: 'sun', 17: 'gold', 20: 'headphones', 23: 'square', 29: 'leafHat', 32: 'round', 35: 'sun', 38: 'square',
    43: 'headphones', 46: 'gold', 50: 'leafHat', 53: 'round', 57: 'square', 62: 'headphones', 65: 'leafHat', 68: 'sun', 72: 'gold', 77: 'headphones' };

/**
 * Builds one person from the number alone. Number 5 is a man at turn 2: looks entry 6, spiky hair,
 * a chinMoustache, round glasses and therefore wide eyes.
 */
function person(number) {
    const woman = number % 2 === 0;
    // A woman and the man after her share a turn, 6 and 7 both 3, which is why the two mostly step
    // through the lists differently.
    const turn = Math.floor(number / 2);
    // Goes round the list. A step must share no divisor with the list's length, or some entries
    // would never come up; step 3 on eleven looks reaches them all.
    const of = (list, step = 1) => list[turn * step % list.length];
    const extra = worn[number];
    // Under a hat or headphones the front hair becomes sideComed, so no bun or spikes stick out.
    // Any other extra is a pair of glasses and fixes the eyes to wide instead.
    const covered = extra === 'leafHat' || extra === 'headphones';

    const [skin, hairColor] = of(looks, woman ? 1 : 3);
    // A man's list holds one entry, so rearHair stays undefined and its probability below becomes
    // 0.
    const [hair, rearHair] = woman ? of(womensHair) : [of(mensHair)];
    const beard = woman ? null : of(beards);
    const svg = createAvatar(toonHead, {
        backgroundColor: grounds[number * 3 % grounds.length], backgroundType: ['gradientLinear'], backgroundRotation: [90],
        skinColor: [skin], hairColor: [hairColor], hair: [covered ? 'sideComed' : hair],
        rearHair: rearHair ? [rearHair] : [], rearHairProbability: rearHair ? 100 : 0,
        beard: beard ? [beard] : [], beardProbability: beard ? 100 : 0,
        eyes: [extra && !covered ? 'wide' : of(eyes, woman ? 1 : 2)], mouth: [of(mouths, woman ? 1 : 2)], eyebrows: [of(['happy', 'raised', 'neutral'])],
        clothes: [of(clothes, woman ? 1 : 3)], clothesColor: [of(clothesColors, woman ? 1 : 2)],
    }).toString();
    // Put in before the last closing tags, the extra is painted over the face and shares its
    // coordinates. If the drawing ended in another way, nothing would match and the extra would
    // silently be left out. Without an extra the empty text changes nothing. A dollar sign in an
    // extra could be read as a replace pattern.
    return svg.replace(/<\/g><\/svg>$/, `${extras[extra] ?? ''}</g></svg>`);
}

// name, code points, ground
const animals = table(`
    bear 1f43b 1
    cat 1f431 4
    chick 1f424 2
    cow 1f42e 2
    dog 1f436 1
    dragon 1f432 0
    fox 1f98a 5
    frog 1f438 3
    koala 1f428 5
    lion 1f981 4
    monkey 1f435 2
    mouse 1f42d 6
    panda 1f43c 3
    pig 1f437 1
    rabbit 1f430 4
    tiger 1f42f 5
`);

/** An animal's head on a ground like the people's, a little lower than the middle: it sits in its ring. */
async function animal(codePoints, ground) {
    // The colours are kept without #, as the avatar library takes them, so it is added here.
    const [light, full] = grounds[ground];
    const back = fromSvg(`<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}"><defs><linearGradient id="g" x1="0" y1="0" x2="0" y2="1">
        <stop offset="0" stop-color="#${light}"/><stop offset="1" stop-color="#${full}"/></linearGradient></defs><rect width="100%" height="100%" fill="url(#g)"/></svg>`, size);
    // 27 + 138 + 27 fills the 192 px across; top 30 leaves 24 below, which puts the head 3 px
    // under the middle.
    const head = await (await fluent(codePoints, 138)).png().toBuffer();
    return sharp(await back.png().toBuffer()).composite([{ input: head, left: 27, top: 30 }]);
}

// The pattern matches names beginning with mascot-, none of which this script draws.
emptyFolder('portrait', /^mascot-/);
for (let number = 1; number <= count; number++) {
    // Two digits, 7 as 07, keep the names in order up to 99.
    await writePicture(`portrait/${String(number).padStart(2, '0')}.webp`, fromSvg(person(number), size));
}
for (const [name, codePoints, ground] of animals) {
    await writePicture(`portrait/animal-${name}.webp`, await animal(codePoints, ground));
}
console.log(`${count} people and ${animals.length} animals`);
