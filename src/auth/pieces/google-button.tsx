/*
 * Draws the secondary capsule button for signing in with Google, its logo as inline SVG. It keeps
 * no state: the caller handles the press and says when it is loading or disabled.
 */
import Svg, { Path } from 'react-native-svg';

import { CapsuleButton } from '@/controls/form/capsule-button';

interface GoogleButtonProps {
  onPress: () => void;
  loading: boolean;
  disabled: boolean;
}

export function GoogleButton(props: GoogleButtonProps) {
  return <CapsuleButton {...props} variant="secondary" label="Continue with Google" icon={<GoogleLogo />} />;
}

/** Google's mark for sign-in buttons. Its colours and form are Google's and follow no theme. */
function GoogleLogo({ size = 18 }: { size?: number }) {
  // The paths are drawn on a grid of 18 by 18 units, which the viewBox maps to `size`: at 36 each
  // unit covers two points, so another size needs no new path data.
  return (
    <Svg width={size} height={size} viewBox="0 0 18 18">
      <Path
        fill="#4285F4"
        d="M17.64 9.2c0-.637-.057-1.251-.164-1.84H9v3.481h4.844a4.14 4.14 0 0 1-1.796 2.716v2.259h2.908c1.702-1.567 2.684-3.875 2.684-6.616z"
      />
      <Path
        fill="#34A853"
        d="M9 18c2.43 0 4.467-.806 5.956-2.184l-2.908-2.259c-.806.54-1.837.86-3.048.86-2.344 0-4.328-1.584-5.036-3.711H.957v2.332A8.997 8.997 0 0 0 9 18z"
      />
      <Path
        fill="#FBBC05"
        d="M3.964 10.706A5.41 5.41 0 0 1 3.682 9c0-.593.102-1.17.282-1.706V4.962H.957A8.996 8.996 0 0 0 0 9c0 1.452.348 2.827.957 4.038l3.007-2.332z"
      />
      <Path
        fill="#EA4335"
        d="M9 3.583c1.321 0 2.508.454 3.44 1.345l2.582-2.58C13.463.892 11.426 0 9 0A8.997 8.997 0 0 0 .957 4.962l3.007 2.332C4.672 5.167 6.656 3.583 9 3.583z"
      />
    </Svg>
  );
}
