import { describeEmbed } from '../describe-embed';
import type { EmbedMatch } from '../embeds';
import { PLAYER_SAYS } from './player-messages';

/** What a player is to play. */
export type PlayerSource =
  | { kind: 'file'; url: string; loops: boolean }
  | { kind: 'embed'; embed: EmbedMatch; dark: boolean };

interface Inputs {
  source: PlayerSource;
  /** What the player shows, in words. */
  title: string;
  /** Where it begins, in seconds. */
  start: number;
  /** The name of the host that the page comes from. */
  host: string;
}

/** A frame is seen through only where its page has the colour scheme of what is around it. */
const STYLE = `:root{color-scheme:light dark}html,body{margin:0;height:100%;overflow:hidden;background:transparent}
video,iframe{display:block;width:100%;height:100%;border:0}iframe{color-scheme:light}`;

/** The whole page of a player. Its words come from replies, so they get in as data only. */
export function playerPage({ source, title, start, host }: Inputs): string {
  const input =
    source.kind === 'file'
      ? { title, start, url: source.url, loops: source.loops }
      : { title, start, url: embedAddress(source, start, host), site: source.embed.provider };
  return `<!doctype html><html><head><meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1">
<meta name="referrer" content="strict-origin-when-cross-origin">
<style>${STYLE}</style>
</head><body><script>(${source.kind === 'file' ? PLAY_FILE : PLAY_EMBED})(${asData(input)}, ${asData(PLAYER_SAYS)}, ${SAY});</script></body></html>`;
}

/** Where the app wants the player to begin holds over where the link does. */
function embedAddress({ embed, dark }: Extract<PlayerSource, { kind: 'embed' }>, start: number, host: string): string {
  const { source } = describeEmbed(start > 0 ? { ...embed, startAt: start } : embed, { host, dark });
  // It tells its time only when asked in the address, too.
  return embed.provider === 'youtube' ? `${source}&enablejsapi=1` : source;
}

/** For the inside of a script, which a "</script>" in the words would end. */
const asData = (value: unknown) =>
  JSON.stringify(value).replace(/</g, '\\u003c').replace(/\u2028/g, '\\u2028').replace(/\u2029/g, '\\u2029');

const SAY = `function (type, data) {
  try { window.ReactNativeWebView.postMessage(JSON.stringify({ type: type, data: data })); } catch (_) {}
}`;

const PLAY_FILE = `function (input, SAYS, say) {
  var video = document.createElement('video');
  video.controls = true;
  video.autoplay = true;
  video.playsInline = true;
  video.loop = input.loops;
  video.setAttribute('aria-label', input.title);
  video.addEventListener('loadedmetadata', function () {
    if (video.videoWidth > 0) say(SAYS.size, { width: video.videoWidth, height: video.videoHeight });
  });
  video.addEventListener('loadeddata', function () { say(SAYS.ready); });
  video.addEventListener('error', function () { say(SAYS.failed); });
  video.src = input.url;
  document.body.append(video);
  // A browser that wants another press first leaves the player's own button.
  video.play().catch(function () {});
}`;

/**
 * No script of ours gets into the page of another site in browsers and on Android. There the site's player is asked for
 * its time, in the messages that it knows.
 */
const PLAY_EMBED = `function (input, SAYS, say) {
  var SITES = {
    youtube: {
      hello: { event: 'listening', id: 1, channel: 'widget' },
      time: function (said) { return said.event === 'infoDelivery' && said.info ? said.info.currentTime : undefined; }
    },
    vimeo: {
      hello: { method: 'addEventListener', value: 'timeupdate' },
      time: function (said) { return said.event === 'timeupdate' && said.data ? said.data.seconds : undefined; },
      begin: function (seconds) { return { method: 'setCurrentTime', value: seconds }; }
    },
    soundcloud: {
      hello: { method: 'addEventListener', value: 'playProgress' },
      time: function (said) { return said.method === 'playProgress' && said.value ? said.value.currentPosition / 1000 : undefined; },
      begin: function (seconds) { return { method: 'seekTo', value: seconds * 1000 }; }
    }
  };
  var frame = document.createElement('iframe');
  frame.title = input.title;
  frame.allow = 'autoplay; encrypted-media; fullscreen; picture-in-picture';
  frame.allowFullscreen = true;
  frame.addEventListener('load', function () { say(SAYS.ready); });
  frame.src = input.url;
  document.body.append(frame);

  var site = SITES[input.site];
  if (!site) return;
  var origin = new URL(input.url).origin;
  var tell = function (message) { frame.contentWindow.postMessage(JSON.stringify(message), origin); };
  var tries = 0;
  // It may not listen yet.
  var asking = setInterval(function () {
    tries += 1;
    if (tries > 40) clearInterval(asking);
    tell(site.hello);
  }, 500);
  var told = -Infinity;
  var begun = !(input.start > 0 && site.begin);
  addEventListener('message', function (event) {
    if (event.source !== frame.contentWindow || event.origin !== origin) return;
    var said = event.data;
    try { if (typeof said === 'string') said = JSON.parse(said); } catch (_) { return; }
    var seconds = said ? site.time(said) : undefined;
    if (typeof seconds !== 'number') return;
    clearInterval(asking);
    if (!begun) {
      begun = true;
      if (Math.abs(seconds - input.start) > 2) return tell(site.begin(input.start));
    }
    if (performance.now() - told < 1000) return;
    told = performance.now();
    say(SAYS.time, seconds);
  });
}`;
