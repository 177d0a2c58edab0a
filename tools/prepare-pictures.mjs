// Renders the pictures of content/art/sprites.json into OUT/sprites, only those that changed.
// Usage: node tools/prepare-pictures.mjs OUT FOLDER_WITH_NODE_MODULES
import { execFile } from "node:child_process";
import { createHash } from "node:crypto";
import { existsSync, mkdirSync, readFileSync, readdirSync, renameSync, rmSync, writeFileSync } from "node:fs";
import { availableParallelism } from "node:os";
import { dirname, join } from "node:path";
import { fileURLToPath } from "node:url";
import { promisify } from "node:util";
import { readJson } from "./read-json.mjs";

const art = join(dirname(fileURLToPath(import.meta.url)), "../content/art");
const [out, modules] = process.argv.slice(2);
const sprites = join(out, "sprites");
const stateFile = join(sprites, ".state.json");
const problems = [];

let emojiSet;
function emojis() {
    const folder = join(modules, "node_modules/@iconify-json/fluent-emoji-flat");
    emojiSet ??= JSON.parse(readFileSync(join(folder, "icons.json"), "utf8"));
    return emojiSet;
}

function distance(a, b) {
    let row = Array.from({ length: b.length + 1 }, (_, column) => column);
    for (let i = 1; i <= a.length; i++) {
        const next = [i];
        for (let j = 1; j <= b.length; j++)
            next[j] = Math.min(next[j - 1] + 1, row[j] + 1, row[j - 1] + (a[i - 1] === b[j - 1] ? 0 : 1));
        row = next;
    }
    return row[b.length];
}

function nearest(name, candidates) {
    const words = name.split("-").filter((word) => word.length > 2);
    const score = (candidate) => distance(name, candidate) - 5 * words.filter((word) => candidate.includes(word)).length;
    return candidates
        .map((candidate) => [score(candidate), candidate])
        .sort(([a], [b]) => a - b)
        .slice(0, 5)
        .map(([, candidate]) => candidate)
        .join(", ");
}

// Leaves out what a picture does without: all paths of a colour, the path of a number, or the rest of a path from some
// words on.
function leaveOut(body, parts, name) {
    for (const part of parts.filter((part) => typeof part === "string")) {
        const there = part.startsWith("#") ? body.includes(`fill="${part}"`) : body.includes(part);
        if (!there) throw new Error(`the emoji "${name}" has no ${part.startsWith("#") ? "colour" : "path with"} "${part}"`);
    }
    const beginnings = parts.filter((part) => typeof part === "string" && !part.startsWith("#"));
    let number = 0;
    const kept = body.replace(/<path fill="([^"]*)"[^>]*>/g, (path, color) => {
        if (parts.includes(++number) || parts.includes(color)) return "";
        const end = beginnings.map((words) => path.indexOf(words)).find((at) => at >= 0);
        return end === undefined ? path : `${path.slice(0, end)}"/>`;
    });
    const missing = parts.find((part) => part > number);
    if (missing) throw new Error(`the emoji "${name}" has only ${number} paths, so none is number ${missing}`);
    return kept;
}

function emojiDrawing({ emoji: name, without = [], colors = {} }) {
    const { icons, aliases = {}, width = 32, height = 32 } = emojis();
    const icon = icons[name] ?? icons[aliases[name]?.parent];
    if (!icon) throw new Error(`there is no emoji "${name}"; near it: ${nearest(name, Object.keys(icons))}`);
    const missing = Object.keys(colors).find((color) => !icon.body.includes(`fill="${color}"`));
    if (missing) throw new Error(`the emoji "${name}" has no colour "${missing}"`);
    const body = leaveOut(icon.body, without, name).replace(/(?<=fill=")[^"]*/g, (color) => colors[color] ?? color);
    return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${icon.width ?? width} ${icon.height ?? height}">${body}</svg>`;
}

function repaint(drawing, colors) {
    return drawing.replace(/#[0-9A-F]{6}/g, (color) => colors[color] ?? color);
}

// What a palette paints each colour of the first one in.
function paletteOf(name) {
    if (!palettes[name]) throw new Error(`there is no palette "${name}"; there are ${Object.keys(palettes).join(", ")}`);
    const [from] = Object.values(palettes);
    return Object.fromEntries(from.map((color, column) => [color, palettes[name][column]]));
}

function ownDrawing(name, colors = {}) {
    if (existsSync(join(art, name))) {
        const drawing = readFileSync(join(art, name), "utf8");
        if (typeof colors === "string") return repaint(drawing, paletteOf(colors));
        const missing = Object.keys(colors).find((color) => !drawing.includes(color));
        if (missing) throw new Error(`content/art/${name} has no colour "${missing}"`);
        return repaint(drawing, colors);
    }
    const drawings = readdirSync(art).filter((file) => file.endsWith(".svg"));
    throw new Error(`there is no drawing content/art/${name}; near it: ${nearest(name, drawings)}`);
}

// A light line around the whole drawing, so wide in the drawing's own units: the drawing blurred, and cut off where it
// is as faint as one edge away from a straight one. A bust stands on its lower end, so it has no line there.
function withEdge(drawing, { edge, size, pivot }) {
    const [, width, height] = drawing.match(/viewBox="0 0 (\S+) (\S+)"/).map(Number);
    const pixels = (edge * (size[0] ?? size)) / width;
    const sharpness = pixels / 0.242;
    const whole = `width="${width}" height="${height}"`;
    const end = pivot?.[1] === 0 ? (height * 30) / 32 : height;
    return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">
        <filter id="edge" filterUnits="userSpaceOnUse" x="0" y="0" ${whole}>
            <feGaussianBlur in="SourceAlpha" stdDeviation="${edge}"/>
            <feComponentTransfer result="shape"><feFuncA type="linear" slope="${sharpness}" intercept="${0.5 - 0.1587 * sharpness}"/></feComponentTransfer>
            <feFlood flood-color="#FFFBEF"/><feComposite in2="shape" operator="in"/>
        </filter>
        <clipPath id="standing"><rect width="${width}" height="${end}"/></clipPath>
        <g clip-path="url(#standing)"><g filter="url(#edge)">${drawing}</g></g>${drawing}</svg>`;
}

function drawingsOver({ over }) {
    return [over].flat().map((name) => ownDrawing(name)).join("");
}

function drawingOf(sprite) {
    let drawing = sprite.emoji ? emojiDrawing(sprite) : ownDrawing(sprite.svg, sprite.colors);
    if (sprite.over) drawing = drawing.replace(/<\/svg>\s*$/, `${drawingsOver(sprite)}</svg>`);
    return sprite.edge ? withEdge(drawing, sprite) : drawing;
}

function sizeOf({ emoji, size }) {
    const [width, height] = emoji ? [size, size] : (size ?? []);
    if (!(width > 0 && height > 0)) throw new Error(`its size is ${emoji ? "no number" : "not [width, height]"}`);
    return [String(width), String(height)];
}

// What a picture is made of; the same key means the same pixels. An emoji's drawing follows from its name and
// the set's version, so that the large set is read only when something has to be rendered.
function keyOf(sprite) {
    if (!sprite.emoji === !sprite.svg) throw new Error('it needs either "emoji" or "svg"');
    const { emoji, svg, without, colors, over, edge, pivot } = sprite;
    const source = emoji ? [emoji, setVersion, without, colors] : ownDrawing(svg, colors);
    const added = [over && drawingsOver(sprite), edge && [edge, pivot]];
    return createHash("sha256").update(JSON.stringify([sizeOf(sprite), source, added])).digest("hex").slice(0, 16);
}

async function render(name, sprite) {
    const [width, height] = sizeOf(sprite);
    const drawing = drawingOf(sprite);
    const unfinished = join(sprites, `.${name}.png`);
    const shape = ["--width", width, "--height", height];
    const renderer = promisify(execFile)("rsvg-convert", [...shape, "--output", unfinished]);
    renderer.child.stdin.on("error", () => {}); // A renderer that fails at once closes its input; its exit tells.
    renderer.child.stdin.end(drawing);
    await renderer;
    renameSync(unfinished, join(sprites, `${name}.png`));
}

function readState() {
    try {
        return JSON.parse(readFileSync(stateFile, "utf8"));
    } catch {
        return {};
    }
}

const setVersion = JSON.parse(readFileSync(join(modules, "package.json"), "utf8")).dependencies["@iconify-json/fluent-emoji-flat"];
const list = readJson(join(art, "sprites.json"));
const palettes = readJson(join(art, "palettes.json"));
mkdirSync(sprites, { recursive: true });
const before = readState();
const state = {};
const changed = [];

async function attempt(name, work) {
    try {
        await work();
    } catch (error) {
        problems.push(`content/art/sprites.json: "${name}": ${error.message.trim()}`);
    }
}

for (const [name, sprite] of Object.entries(list))
    await attempt(name, () => {
        const key = keyOf(sprite);
        if (before[name] === key && existsSync(join(sprites, `${name}.png`))) state[name] = key;
        else changed.push([name, sprite, key]);
    });

if (changed.length) console.log(`Drawing pictures: ${changed.length}`);
async function renderInTurn() {
    for (let next = changed.pop(); next; next = changed.pop()) {
        const [name, sprite, key] = next;
        await attempt(name, async () => {
            await render(name, sprite);
            state[name] = key;
        });
    }
}
await Promise.all(Array.from({ length: availableParallelism() }, renderInTurn));

for (const file of readdirSync(sprites))
    if (file.endsWith(".png") && !(file.slice(0, -4) in list)) rmSync(join(sprites, file));
if (JSON.stringify(state) !== JSON.stringify(before)) writeFileSync(stateFile, JSON.stringify(state));

for (const problem of problems) console.error(problem);
process.exitCode = problems.length ? 1 : 0;
