import { Redirect } from 'expo-router';

/** A link to a page that this version doesn't have leads home. */
export default function NotFoundRoute() {
  return <Redirect href="/" />;
}
