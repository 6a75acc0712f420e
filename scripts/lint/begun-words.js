/** Fields for words that a person makes up, with what says so and where their text comes from. */
const FIELDS = {
  GrowingField: { text: 'value' },
  TextField: { text: 'text', isProse: ({ axis }) => axis?.value?.value === 'vertical' },
  TextInput: { text: 'value', isProse: ({ multiline }) => multiline !== undefined },
};
const OWN_STATE = /^(useState|useReducer|useNativeText|useNativeState)$/;

/** Refuses such a field with a state of its own: its words would go with the page, the session or the app. */
module.exports = {
  meta: {
    type: 'problem',
    schema: [],
    messages: { lost: 'These words go with the page. Keep them where all begun words stand: useWords and writeWords of @/app-state/begun-words, or useBegunText in a form.' },
  },
  create: (context) => ({
    JSXOpeningElement(element) {
      const field = FIELDS[element.name.name];
      const props = Object.fromEntries(element.attributes.flatMap((prop) => (prop.type === 'JSXAttribute' ? [[prop.name.name, prop]] : [])));
      let from = field && props[field.text]?.value?.expression;
      if (!from || field.isProse?.(props) === false) return;
      while (from.type === 'MemberExpression') from = from.object;
      for (let scope = context.sourceCode.getScope(element); scope && from.type === 'Identifier'; scope = scope.upper) {
        const held = scope.set.get(from.name);
        if (!held) continue;
        if (held.defs.some(({ node }) => OWN_STATE.test(node.init?.callee?.name))) context.report({ node: element, messageId: 'lost' });
        return;
      }
    },
  }),
};
