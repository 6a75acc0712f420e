import { router, type Href } from 'expo-router';

/** Back one screen, or to the given one when a link opened this screen first. */
export function goBackOr(href: Href) {
  if (router.canGoBack()) router.back();
  else router.replace(href);
}
