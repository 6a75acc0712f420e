import { useRouter } from 'expo-router';
import { useEffect } from 'react';

/** A link to a page that this version doesn't have leads back to the home screen that stands. */
export function MissingPage() {
  const router = useRouter();
  useEffect(() => router.dismissTo('/'), [router]);
  return null;
}
