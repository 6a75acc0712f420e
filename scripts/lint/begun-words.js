/** Fields for words that a person makes up, with the prop that holds their text and what tells that they take several lines. */
const FIELDS = {
  GrowingField: { text: 'value', isProse: () => true },
  TextField: { text: 'text', isProse: ({ axis }) => axis?.value === 'vertical' },
  TextInput: { text: 'value', isProse: (props) => 'multiline' in props },
};
const OWN_STATE = /^use(State|Reducer|NativeText|NativeState)$/;

const isOwnState = ({ resolved }) => resolved?.defs.some(({ node }) => OWN_STATE.test(node.init?.callee?.name));

/** Refuses such a field that keeps its text to itself or in a state beside it: the words would go with the page, the session or the app. */
module.exports = {
  meta: {
    type: 'problem',
    schema: [],
    messages: { lost: 'These words go with the page. Keep them where all begun words stand: useWords and writeWords of @/app-state/begun-words, or useBegunText in a form.' },
  },
  create: (context) => ({
    JSXOpeningElement(element) {
      const field = FIELDS[element.name.name];
      const named = element.attributes.filter(({ type }) => type === 'JSXAttribute');
      const props = Object.fromEntries(named.map(({ name, value }) => [name.name, value]));
      if (!field?.isProse(props)) return;
      const text = props[field.text];
      const isWithin = ({ identifier: { range } }) => text.range[0] <= range[0] && range[1] <= text.range[1];
      const isLost = text
        ? context.sourceCode.getScope(element).references.some((reference) => isWithin(reference) && isOwnState(reference))
        : named.length === element.attributes.length;
      if (isLost) context.report({ node: element, messageId: 'lost' });
    },
  }),
};
