import { ESLint } from 'eslint';
import { expect, it } from 'vitest';

const eslint = new ESLint();

/** What lint says to some code in a component. */
async function saysTo(code: string): Promise<string> {
  const text = `export function Example() {\n${code}\n}\n`;
  const [result] = await eslint.lintText(text, { filePath: 'src/chat/example.tsx' });
  return result!.messages.flatMap(({ ruleId, message }) => (/^(no-restricted|korvu)/.test(ruleId ?? '') ? message : [])).join('\n');
}

const FIELD = 'const [text, setText] = useState("");';

it.each([
  ['return listedThread(userId, id)?.locked;', 'thread-data/locks'],
  ['return threads.find(({ id }) => id === threadId)?.locked;', 'thread-data/locks'],
  ['addEventListener("keydown", listen);', 'page/keys'],
  ['window.addEventListener("keyup", listen, true);', 'page/keys'],
  ['document.body.addEventListener("mousedown", listen);', 'platform/taps'],
  ['return (0.5).toLocaleString();', 'formatNumber'],
  ['return new Intl.NumberFormat().format(0.5);', 'formatNumber'],
  ['return new Date().toLocaleDateString();', 'writtenDate'],
  ['return <View accessible aria-label="Wind 3" />;', 'saidAs'],
  ['return <Animated.View role="img" aria-label="Done" />;', 'saidAs'],
  ['return new Intl.Segmenter();', 'engine lacks'],
  ['return new ConvexReactClient(url);', 'createConvexClient'],
  ['return <View aria-live="polite" />;', 'useAnnounced'],
  ['return <Text role={problem ? "alert" : undefined} />;', 'useAnnounced'],
  [`${FIELD} return <TextInput multiline value={text} onChangeText={setText} />;`, 'useBegunText'],
  [`${FIELD} return <GrowingField value={text ?? ""} onChangeText={setText} />;`, 'useBegunText'],
  ['const [form] = useState({}); return <TextField axis="vertical" text={form.about} />;', 'useBegunText'],
  ['return <TextInput multiline onChangeText={send} />;', 'useBegunText'],
])('refuses %s', async (code, advice) => {
  expect(await saysTo(code)).toContain(advice);
});

it.each([
  'button.addEventListener("click", listen);',
  'return <View accessible role="img" aria-label="A chart" />;',
  'return new Date().toLocaleString(undefined, { hour: "numeric" });',
  `${FIELD} return <TextInput value={text} onChangeText={setText} />;`,
  'const text = useWords("message")?.text; return <TextInput multiline value={text} />;',
])('allows %s', async (code) => {
  expect(await saysTo(code)).toBe('');
});
