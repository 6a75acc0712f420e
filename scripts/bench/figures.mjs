// How the benches of the running app sum up and write what they measured.

export const middle = (numbers) => numbers.toSorted((one, other) => one - other)[numbers.length >> 1];

export const ms = (time) => `${time < 100 ? time.toFixed(1) : Math.round(time)} ms`;

export const size = (bytes) => (bytes < 1e6 ? `${Math.round(bytes / 1000)} KB` : `${(bytes / 1e6).toFixed(2)} MB`);
