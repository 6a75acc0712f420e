/** Says to the page around a frame that a link in it was pressed. */
export const LINK = 'korvu-frame-link';

/**
 * Runs as text in pages that lie in a frame. No pressed link takes the frame elsewhere: the app decides about it. One without
 * a site of its own would lead to a page of whatever is around the frame, so it leads nowhere.
 */
export const OUTWARD_LINKS = `addEventListener('click', function (event) {
  var link = event.target && event.target.closest && event.target.closest('a, area');
  var written = link ? (link.getAttribute('href') || link.getAttribute('xlink:href') || '').trim() : '';
  if (!written || written.charAt(0) === '#') return;
  event.preventDefault();
  if (!/^([a-z][a-z0-9+.-]*:|[/][/])/i.test(written)) return;
  var whole = link.href && typeof link.href === 'object' ? link.href.baseVal : link.href;
  parent.postMessage({ type: '${LINK}', href: String(whole || written) }, '*');
}, true);`;
