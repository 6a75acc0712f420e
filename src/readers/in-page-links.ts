/**
 * Runs as text in pages that lie in a frame and have no address. Their links start from the address of the page around them,
 * so one to a part of the same page would load that other page in its place. The page's own scripts see to a press first.
 */
export const IN_PAGE_LINKS = `addEventListener('click', function (event) {
  var link = event.target && event.target.closest && event.target.closest('a, area');
  var place = link ? (link.getAttribute('href') || link.getAttribute('xlink:href') || '').trim() : '';
  if (event.defaultPrevented || place.charAt(0) !== '#') return;
  event.preventDefault();
  // Another way back would lead nowhere once the frame has gone.
  location.replace(location.href.split('#')[0] + place);
  // The browser goes there only once, and not where the page is as high as its frame and what is around it scrolls.
  var part = document.querySelector(':target') || (place === '#' && document.documentElement);
  if (part) part.scrollIntoView();
});`;
