import { memo, useEffect, useImperativeHandle, useMemo, useRef, type Ref } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { WebView as NativeWebView } from 'react-native-webview';

import { pageIn } from './page-address';

export interface WebViewHandle {
  /** Runs a script in the page. */
  run(script: string): void;
  /** Calls a function of the page's window with a value that JSON can hold, which may be long. */
  call(name: string, value: unknown): void;
}

/** A page has taken the focus from a field in which the person was typing, or it runs a script that never ends. */
export type Unruly = 'thief' | 'stuck';

export interface WebViewProps {
  /** What the page holds. Browsers say so before they read it out. */
  name: string;
  /** A web address, or a "data:" address that holds the page itself. */
  uri?: string;
  /**
   * In place of an address: a page that the app has made to play other sites' media, which may start by themselves. To
   * these sites it comes from `site`.
   */
  player?: { html: string; site: string };
  /** A script that runs in the page before its own content loads. */
  beforeLoad?: string;
  /** Gets each text that the page hands to `ReactNativeWebView.postMessage`. */
  onMessage?: (data: string) => void;
  /** Somebody has pressed a link in a player that wants a window of its own. Browsers open it themselves. */
  onOpenWindow?: (url: string) => void;
  /** The system has ended the page, which is blank from then on. */
  onLost?: () => void;
  /** The page is to be ended at once. Only browsers say so: on phones it harms nobody else. */
  onUnruly?: (how: Unruly) => void;
  /** The page is the app's own, and may take the focus by itself while the person types elsewhere. */
  mayTakeFocus?: boolean;
  /** The page scrolls within something that scrolls itself. */
  scrolls?: boolean;
  /** The page scrolls and bounces. */
  pageScrolls?: boolean;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<WebViewHandle>;
}

const mayOpen = ({ url }: { url: string }) => /^(https?|data|blob|about):/i.test(url);

/** Shows a web page. Until that paints, what lies below is seen. */
export const WebView = memo(function WebView(props: WebViewProps) {
  const { uri = '', player, beforeLoad, scrolls = false, pageScrolls = false, style, ref } = props;
  const view = useRef<NativeWebView<object>>(null);
  const latest = useRef(props);
  useEffect(() => {
    latest.current = props;
  });

  // Other handlers or another source would build the page anew.
  const { html, site } = player ?? {};
  const source = useMemo(() => {
    // Android leaves a page blank whose address is longer than two million characters.
    const page = html ?? pageIn(uri);
    return page === null ? { uri } : { html: page, baseUrl: site };
  }, [html, site, uri]);
  const handlers = useMemo(() => {
    const onLost = () => latest.current.onLost?.();
    return {
      onMessage: ({ nativeEvent }: { nativeEvent: { data: string } }) => latest.current.onMessage?.(nativeEvent.data),
      onContentProcessDidTerminate: onLost,
      onRenderProcessGone: onLost,
    };
  }, []);

  useImperativeHandle(ref, () => {
    const run = (script: string) => {
      const page = view.current;
      if (!page) return;
      try {
        page.injectJavaScript(`try { ${script}\n } catch (_) {} true;`);
      } catch {
        // The page is just going.
      }
    };
    return { run, call: (name, value) => run(`${name}(${JSON.stringify(value)})`) };
  }, []);

  return (
    <View style={[styles.box, style]}>
      <NativeWebView<object>
        ref={view}
        source={source}
        {...handlers}
        injectedJavaScriptBeforeContentLoaded={beforeLoad}
        injectedJavaScriptBeforeContentLoadedForMainFrameOnly={!player}
        // What is not on this list is handed to the system, without anybody having touched it: `mayOpen` decides.
        originWhitelist={['*']}
        onShouldStartLoadWithRequest={mayOpen}
        scrollEnabled={pageScrolls}
        bounces={pageScrolls}
        nestedScrollEnabled={scrolls}
        showsVerticalScrollIndicator={scrolls}
        showsHorizontalScrollIndicator={false}
        automaticallyAdjustContentInsets={false}
        automaticallyAdjustsScrollIndicatorInsets={false}
        contentInsetAdjustmentBehavior="never"
        hideKeyboardAccessoryView
        allowsInlineMediaPlayback
        onOpenWindow={player && (({ nativeEvent }) => latest.current.onOpenWindow?.(nativeEvent.targetUrl))}
        mediaPlaybackRequiresUserAction={!player}
        allowsPictureInPictureMediaPlayback={Boolean(player)}
        allowsAirPlayForMediaPlayback={Boolean(player)}
        allowsFullscreenVideo={Boolean(player)}
        webviewDebuggingEnabled={false}
        style={styles.page}
      />
    </View>
  );
});

const styles = StyleSheet.create({
  box: { overflow: 'hidden', backgroundColor: 'transparent' },
  page: { flex: 1, backgroundColor: 'transparent' },
});
