/** Colours, moves of the cursor, titles and links, as a program writes them for a terminal. */
const CONTROLS = /\u001b(?:\[[0-?]*[ -/]*[@-~]?|\][^\u0007\u001b]*(?:\u0007|\u001b\\)?|[ -/]*[0-~])/g;

/** What a program has printed, as words alone. */
export const terminalText = (output: string) => output.replace(CONTROLS, '').replace(/\r\n?/g, '\n');
