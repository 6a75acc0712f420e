/**
 * Runs as text in pages that lie in a frame and have no address. Their links start from the address of the page around them,
 * so one to a part of the same page would load that other page in its place. The page's own scripts see to a press first.
 */
export const IN_PAGE_LINKS = `addEventListener('click', function (event) {
  var link = event.target && event.target.closest && event.target.closest('a, area');
  var place = link ? (link.getAttribute('href') || link.getAttribute('xlink:href') || '').trim() : '';
  if (event.defaultPrevented || place.charAt(0) !== '#') return;
  event.preventDefault();
  var before = location.hash;
  // Another way back would lead nowhere once the frame has gone.
  location.replace(location.href.split('#')[0] + place);
  if (location.hash !== before) return;
  // No browser goes to the same part twice by itself.
  var part = document.querySelector(':target');
  if (part || place === '#') scrollTo(0, part ? scrollY + part.getBoundingClientRect().top : 0);
});`;
