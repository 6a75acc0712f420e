/** Browsers run worklets as they are: their text, which phones send to another thread, would only weigh. */
const workletsOfBrowsers = () => ({ plugins: [['react-native-worklets/plugin', { omitNativeOnlyData: true }]] });

/**
 * The diagram engine cuts itself into eighty parts, and what two parts share would lie in the script that every page
 * loads first. With a late `require` for each `import()` it stays in one part, which comes with the first diagram.
 */
const engineInOnePart = ({ template, types }) => {
  const later = template.expression('Promise.resolve().then(() => require(MODULE))');
  const isEngine = ({ filename = '' }) => /node_modules.(mermaid|@mermaid-js)\b/.test(filename);
  return {
    visitor: {
      CallExpression(path, state) {
        if (types.isImport(path.node.callee) && isEngine(state)) path.replaceWith(later({ MODULE: path.node.arguments[0] }));
      },
      ImportExpression(path, state) {
        if (isEngine(state)) path.replaceWith(later({ MODULE: path.node.source }));
      },
    },
  };
};

module.exports = (api) => {
  const isWeb = api.caller((caller) => caller?.platform === 'web');
  return {
    plugins: [engineInOnePart],
    // The first preset runs last, as worklets need it.
    presets: isWeb
      ? [workletsOfBrowsers, ['babel-preset-expo', { worklets: false, reanimated: false }]]
      : ['babel-preset-expo'],
  };
};
