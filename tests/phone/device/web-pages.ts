import path from 'node:path';
import { chromium, type Browser, type Page } from 'playwright-core';

import { testBrowser } from '../../../scripts/lib/running-app.mjs';
import type { Props, View } from '../native/types';

/** Where pages stand that the app has made or brought with it. */
const ORIGIN = 'http://phone.test/';

/** A page that is just going has nothing more to do. */
function unlessGone(error: Error): undefined {
  if (!/has been closed|Failed to open a new tab/.test(error.message)) throw error;
}

/** The web views of the app, as pages of a real browser. `folder` holds what was exported beside the app's script. */
export function createWebPages(folder: string, tell: (view: View, type: string, payload: Props) => void) {
  let browser: Promise<Browser> | undefined;
  const pages = new Map<View, Promise<Page | undefined>>();

  async function open(view: View): Promise<Page> {
    const { props } = view;
    const { html, uri = '' } = props.newSource ?? props.source ?? {};
    const brought = /www\.bundle\/[^?#]+/.exec(uri)?.[0];
    const page = await (await (browser ??= chromium.launch(testBrowser))).newPage({ viewport: { width: 361, height: 320 } });
    const about = { url: uri, title: '', loading: false, canGoBack: false, canGoForward: false, lockIdentifier: 0 };

    await page.route(`${ORIGIN}**`, (route) => {
      const name = new URL(route.request().url()).pathname;
      return name === '/' ? route.fulfill({ contentType: 'text/html', body: html ?? '' }) : route.fulfill({ path: path.join(folder, name) });
    });
    await page.exposeFunction('tellApp', (data: string) => tell(view, 'topMessage', { ...about, data }));
    await page.addInitScript(`if (window === top) window.ReactNativeWebView = {
      postMessage: (data) => window.tellApp(data),
      injectedObjectJson: () => ${JSON.stringify(props.injectedJavaScriptObject ?? '{}')},
    };`);
    await page.addInitScript(props.injectedJavaScriptBeforeContentLoaded ?? '');
    await page.goto(ORIGIN + (brought ?? ''));
    await page.evaluate(props.injectedJavaScript ?? '');
    tell(view, 'topLoadingFinish', about);
    return page;
  }

  return {
    /** Opens a page for each web view that has come, and closes those that have gone. */
    follow(views: View[]) {
      const shown = new Set(views.filter(({ name }) => /WebView/.test(name)));
      for (const view of shown) if (!pages.has(view)) pages.set(view, open(view).catch(unlessGone));
      for (const [view, page] of pages) {
        if (shown.has(view)) continue;
        pages.delete(view);
        void page.then((left) => left?.close());
      }
    },
    async command(view: View, name: string, [script]: unknown[]) {
      if (name === 'injectJavaScript') await (await pages.get(view))?.evaluate(String(script)).catch(unlessGone);
    },
    all: async () => (await Promise.all(pages.values())).filter((page) => page !== undefined),
    close: async () => (await browser)?.close(),
  };
}
