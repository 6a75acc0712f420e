/*
 * Drives the app in a real Chromium against a service in this same process, and prints what
 * happens for a person to read; it compares nothing itself. The steps build on each other: a
 * cancelled Google sign-in, a completed one, a sign-out from a second tab, a sign-up, and then a
 * renewed proof and a revocation for the new account. The page must offer `kit` and `needs` as
 * globals.
 */
import { chromium } from 'playwright-core';
import { startService } from '../server';
async function main() {
  const s = await startService({ port: 0, staticDir: '/tmp/kit/app' });
  const browser = await chromium.launch({ executablePath: '/usr/bin/chromium', args: ['--disable-background-networking'] });
  const page = await (await browser.newContext()).newPage();
  page.on('pageerror', (m) => console.log('  [error]', m));
  // Gathers the calls to the sign-in service. `calls.splice(0)` returns and empties the list, so
  // each printout starts where the last one ended.
  const calls: string[] = [];
  page.on('request', (r) => { if (r.url().includes('/auth/v1')) calls.push(r.method() + ' ' + new URL(r.url()).pathname); });
  const who = async () => page.locator('#who').textContent();
  await page.goto(s.url);
  await page.waitForFunction(() => (window as any).kit?.clerk.status === 'ready');
  // Takes source text, because `kit` exists only inside the page. Gives `ok`, or the first error's
  // code and parameter.
  const run = (f: string) => page.evaluate(`(async () => { const r = await (${f}); return r && r.error ? [r.error.errors?.[0]?.code ?? String(r.error), r.error.errors?.[0]?.meta?.paramName] : 'ok'; })()`);
  // The wait for the popup must begin before the flow opens it, or the event could be missed. The
  // flow itself settles only after the popup is answered, so it is awaited last.
  const popup3 = page.waitForEvent('popup');
  const flow3 = page.evaluate(`kit.startSSOFlow({strategy:'oauth_google'}).then(r => ({created: r.createdSessionId, result: r.authSessionResult?.type, status: r.signIn?.status}), e => String(e))`);
  await (await popup3).getByRole('button', { name: 'Cancel' }).click();
  console.log('refused', await flow3);
  const nav = page.waitForURL(/auth\/google/);
  // `void` keeps `evaluate` from waiting for a promise that the navigation would cut off.
  await page.evaluate(`void kit.signIn.sso({strategy:'oauth_google', redirectUrl:'/', redirectCallbackUrl:'/sso-callback'})`);
  await nav;
  await page.getByRole('textbox').fill('demo@example.com');
  await page.screenshot({ path: '/tmp/kit/google.png' });
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.waitForURL(/sso-callback/);
  await page.waitForFunction(() => (window as any).kit?.clerk.status === 'ready');
  console.log('back', await who(), await page.evaluate('kit.signIn.status'));
  await page.evaluate('void kit.clerk.handleRedirectCallback({})');
  await page.waitForTimeout(1500);
  console.log(page.url(), await who(), calls.splice(0));

  // A tab of the same context shares cookies and storage, so it starts out signed in.
  const tab = await page.context().newPage();
  await tab.goto(s.url);
  await tab.getByText('demo@example.com').waitFor();
  await tab.evaluate('kit.clerk.signOut()');
  await page.getByText('nobody').waitFor();
  console.log('other tab signed out', await who());
  await tab.close();
  await page.bringToFront();

  console.log('sign up', await run(`kit.signUp.create({emailAddress:'new@example.com', password:'korvu-demo-1'})`), await run('kit.signUp.verifications.sendEmailCode()'), await run(`kit.signUp.verifications.verifyEmailCode({code:'424242'})`), await page.evaluate('kit.signUp.status'), await run('kit.signUp.finalize()'));
  await page.getByText('new@example.com').waitFor();
  console.log(await who());

  // These imports give the modules that the running service uses, so the calls below change its
  // live state.
  const { forgetProofs, revokeSessions } = await import('./sessions');
  const { accountByEmail } = await import('./accounts');
  forgetProofs(accountByEmail('new@example.com')!.id);
  // The closing `0` lets `evaluate` return at once; `done` is read after `needs.complete()`.
  await page.evaluate(`window.done = kit.guard(() => kit.user.createTOTP()).then(r => r.secret ? 'made' : JSON.stringify(r), e => 'failed ' + e.code); 0`);
  await page.waitForFunction('window.needs');
  console.log('level', await page.evaluate('needs.level'), await page.evaluate(`kit.clerk.session.startVerification({level:'second_factor'}).then(v => v.status)`), await page.evaluate(`kit.clerk.session.attemptFirstFactorVerification({strategy:'password', password:'korvu-demo-1'}).then(v => v.status)`));
  await page.evaluate('needs.complete()');
  console.log(await page.evaluate('done'));
  revokeSessions(accountByEmail('new@example.com')!.id);
  calls.splice(0);
  // Session tokens last 60 seconds by default, so 70 seconds leave time for a renewal to meet the
  // revocation.
  await page.getByText('nobody').waitFor({ timeout: 70000 }).catch(() => console.log('not noticed by itself in 70 s'));
  console.log('revoked', await who(), calls.splice(0));
  await browser.close(); await s.close(); process.exit();
}
main().catch((e) => { console.error(e); process.exit(1); });
