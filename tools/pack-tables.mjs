// Packs the game's tables into the one document that the server announces by the digest of its text.
// Usage: node tools/pack-tables.mjs OUTPUT_FOLDER
import { createHash } from "node:crypto";
import { existsSync, mkdirSync, readFileSync, readdirSync, rmSync, writeFileSync } from "node:fs";

const tables = "content/tables/";
const folder = `${process.argv[2]}/data_bundles`;

const gameData = {};
for (const file of readdirSync(tables).filter((name) => name.endsWith(".json")).sort()) {
    try {
        gameData[file.slice(0, -".json".length)] = JSON.parse(readFileSync(tables + file, "utf8"));
    } catch (error) {
        console.error(`${tables}${file}: ${error.message}`);
        process.exit(1);
    }
}
const text = JSON.stringify({ gameData });
const name = `gamedata-${createHash("md5").update(text).digest("hex")}.json`;

mkdirSync(folder, { recursive: true });
if (!existsSync(`${folder}/${name}`)) {
    readdirSync(folder).forEach((old) => rmSync(`${folder}/${old}`));
    writeFileSync(`${folder}/${name}`, text);
}
