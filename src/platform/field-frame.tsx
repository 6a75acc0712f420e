import { View, type ViewProps } from 'react-native';

interface FieldFrameProps extends ViewProps {
  focusField: () => void;
}

/**
 * The view around a text field and its buttons. Presses in it leave the field its focus, which on phones is so by
 * itself, and in a browser one beside them goes to the field.
 */
export const FieldFrame = ({ focusField: _focusField, ...view }: FieldFrameProps) => <View {...view} />;
