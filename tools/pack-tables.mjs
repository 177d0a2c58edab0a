// Packs the game's tables into the one document that the server announces by the digest of its text.
// Usage: node tools/pack-tables.mjs OUTPUT_FOLDER
//        node tools/pack-tables.mjs FILE.json FOLDER     with FOLDER's tables in place of those of the same name
import { createHash } from "node:crypto";
import { existsSync, mkdirSync, readdirSync, rmSync, writeFileSync } from "node:fs";
import { readJson } from "./read-json.mjs";

const [output, others] = process.argv.slice(2);

const gameData = {};
for (const tables of ["content/tables", ...(others ? [others] : [])]) {
    for (const file of readdirSync(tables).filter((name) => name.endsWith(".json")).sort()) {
        gameData[file.slice(0, -".json".length)] = readJson(`${tables}/${file}`);
    }
}
const text = JSON.stringify({ gameData });

if (others) {
    writeFileSync(output, text);
} else {
    const folder = `${output}/data_bundles`;
    const name = `gamedata-${createHash("md5").update(text).digest("hex")}.json`;
    mkdirSync(folder, { recursive: true });
    if (!existsSync(`${folder}/${name}`)) {
        readdirSync(folder).forEach((old) => rmSync(`${folder}/${old}`));
        writeFileSync(`${folder}/${name}`, text);
    }
}
