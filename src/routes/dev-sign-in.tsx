import { Redirect } from 'expo-router';

/** A sign-in link of the developers' own tools leads home and signs nobody in. */
export default function DevSignInRoute() {
  return <Redirect href="/" />;
}
