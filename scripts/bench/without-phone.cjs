// What is timed outside of the app draws nothing. But its stores say how they are forgotten, and that leads to what only a
// phone or a browser has.
const Module = require('node:module');

const nothing = new Proxy(() => nothing, { get: (_target, name) => (name === Symbol.toPrimitive ? () => '' : nothing) });
const load = Module._load;
Module._load = (name, ...rest) => (/^(react-native|expo)(-|\/|$)/.test(name) ? nothing : load(name, ...rest));
