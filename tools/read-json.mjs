// Reads JSON with comments, as the game does. A mistake ends the program, with its file and line.
import { readFileSync } from "node:fs";
import { relative } from "node:path";

const tokens = /"(?:\\.|[^"\\])*"|\/\/[^\n]*|\/\*[^]*?\*\/|,(?=\s*(?:(?:\/\/[^\n]*|\/\*[^]*?\*\/)\s*)*[}\]])/g;

export function readJson(file) {
    const text = readFileSync(file, "utf8").replace(tokens, (token) => (token[0] === '"' ? token : token.replace(/[^\n]/g, " ")));
    try {
        return JSON.parse(text);
    } catch (error) {
        const [, place] = / at position (\d+)/.exec(error.message) ?? [];
        console.error(`${relative("", file)}:${text.slice(0, place).split("\n").length}: ${error.message}`);
        process.exit(1);
    }
}
