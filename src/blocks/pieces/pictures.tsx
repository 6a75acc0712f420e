import { useState } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';

import { FailedPicture } from '@/media/failed-picture';
import { usePicturePresenter } from '@/media/picture-viewer';
import { rememberedRatio } from '@/media/remembered-pictures';
import { usePictureSize } from '@/media/message-measures';
import { Picture } from '@/media/picture';
import { isWebAddress } from '@/message/readers/tolerant';

import { attr, pointsOf, widthOf } from '../attributes';
import type { UiPartProps } from '../frame/runtime';
import { useIsGuarded } from '../frame/picture-guard';
import { useUiText } from '../frame/ui-text';
import { usePictureAddress } from '../frame/use-picture-address';
import type { UiElement } from '../ui-node';

import { inLine, inlineFit } from './inline-fit';
import { UiLabel } from './label';

/** Pictures from the web, in the places where blocks show them. */

const WIDE = 16 / 9;
const USUAL = 4 / 3;
const RADIUS = 12;

interface Size {
  width: number;
  height: number;
}

/** Width by height. What the markup asks for comes before what is known of the picture. */
export function frameRatio(written: string | undefined, address: string, fallback: number, known?: Size): number {
  const [, width, height] = /^\s*(\d+(?:\.\d+)?)\s*[:/x]\s*(\d+(?:\.\d+)?)\s*$/.exec(written ?? '') ?? [];
  if (Number(width) > 0 && Number(height) > 0) return Number(width) / Number(height);
  return known ? known.width / known.height : (rememberedRatio(address) ?? fallback);
}

/** Settled when the picture is drawn first: a frame does not change its shape once its size becomes known. */
function useRatio(written: string | undefined, address: string, fallback: number): number {
  const known = usePictureSize(address);
  const [ratio] = useState(() => frameRatio(written, address, fallback, known));
  return ratio;
}

interface FrameProps {
  src: string;
  alt: string;
  caption?: string;
  contain?: boolean;
  radius?: number;
  /** It has the width to say that it couldn't be loaded. */
  wide?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A picture that opens the viewer. A small one that can't be loaded takes no room. */
export function PictureFrame({ src, alt, caption, contain = false, radius = RADIUS, wide, style }: FrameProps) {
  const present = usePicturePresenter();
  const [failed, setFailed] = useState<string | null>(null);
  const isGuarded = useIsGuarded(src);
  if (isGuarded) return null;
  if (failed === src) return wide ? <FailedPicture alt={alt} retry={() => setFailed(null)} /> : null;
  return (
    <Picture
      uri={src}
      style={style}
      radius={radius}
      contentFit={contain ? 'contain' : 'cover'}
      accessibilityLabel={alt ? `View image: ${alt}` : 'View image'}
      onPress={present && ((origin) => present([{ url: src, caption: (caption ?? alt) || undefined }], 0, origin))}
      onError={() => setFailed(src)}
    />
  );
}

interface PictureSpec extends Pick<FrameProps, 'src' | 'alt' | 'caption' | 'contain'> {
  circle: boolean;
  square: boolean;
}

function usePictureSpec({ attrs }: UiElement): PictureSpec | null {
  const textOf = useUiText();
  const addressOf = usePictureAddress();
  const src = addressOf(attr(attrs, 'src', 'url'));
  if (!src) return null;
  const shape = textOf(attrs.get('shape'));
  return {
    src,
    alt: textOf(attrs.get('alt')) ?? '',
    caption: textOf(attrs.get('caption')),
    circle: shape === 'circle' || shape === 'round',
    square: shape === 'square',
    contain: textOf(attrs.get('fit')) === 'contain',
  };
}

const ROUND = 9999;

const radiusOf = ({ circle, square }: PictureSpec, other = RADIUS) => (circle ? ROUND : square ? 0 : other);

interface PlacedProps {
  node: UiElement;
  spec: PictureSpec;
  style?: StyleProp<ViewStyle>;
}

const framed = ({ src, alt, caption, contain }: PictureSpec) => ({ src, alt, caption, contain });

export function UiImage({ node, style }: UiPartProps) {
  const spec = usePictureSpec(node);
  return spec && <ImageBlock node={node} spec={spec} style={style} />;
}

function ImageBlock({ node: { attrs }, spec, style }: PlacedProps) {
  const ratio = useRatio(attrs.get('ratio'), spec.src, WIDE);
  const height = pointsOf(widthOf(attrs.get('height')));
  return (
    <View style={[{ flexShrink: 1 }, style]}>
      <PictureFrame
        {...framed(spec)}
        radius={radiusOf(spec)}
        wide
        style={[{ width: '100%' }, height === undefined ? { aspectRatio: spec.circle ? 1 : ratio } : { height }]}
      />
      {spec.caption && <UiLabel style={{ marginTop: 6 }}>{spec.caption}</UiLabel>}
    </View>
  );
}

/** On a line of its own among words. */
export function UiStandingPicture({ node }: { node: UiElement }) {
  const width = widthOf(node.attrs.get('width'));
  return (
    <UiImage
      node={node}
      style={width && { width: pointsOf(width) ?? (width as `${number}%`), maxWidth: '100%' }}
    />
  );
}

/** Beside a paragraph. */
export function UiSidePicture({ node }: { node: UiElement }) {
  const spec = usePictureSpec(node);
  return spec && <SidePicture node={node} spec={spec} />;
}

function SidePicture({ node: { attrs }, spec }: PlacedProps) {
  const ratio = useRatio(attrs.get('ratio'), spec.src, USUAL);
  const width = pointsOf(widthOf(attrs.get('width'))) ?? '38%';
  return (
    <PictureFrame
      {...framed(spec)}
      radius={radiusOf(spec)}
      style={{ width, maxWidth: '50%', aspectRatio: spec.circle ? 1 : ratio }}
    />
  );
}

/** As tall as a line of words of a font size allows. */
export function UiInlineImage(props: { size: number } & ({ node: UiElement } | { src: string; alt: string })) {
  if ('node' in props) return <InlineElementImage {...props} />;
  const { src, alt, size } = props;
  return isWebAddress(src) ? (
    <InlineFrame spec={{ src, alt, circle: false, square: false }} size={size} />
  ) : null;
}

function InlineElementImage({ node, size }: { node: UiElement; size: number }) {
  const spec = usePictureSpec(node);
  const { attrs } = node;
  return spec && <InlineFrame spec={spec} size={size} width={pointsOf(widthOf(attrs.get('width')))} ratio={attrs.get('ratio')} />;
}

interface InlineFrameProps {
  spec: PictureSpec;
  size: number;
  width?: number;
  ratio?: string;
}

function InlineFrame({ spec, size, width, ratio: written }: InlineFrameProps) {
  const settled = useRatio(written, spec.src, width === undefined ? 1 : USUAL);
  const ratio = spec.circle ? 1 : settled;
  const line = inlineFit(size);
  const height = width === undefined ? line : Math.min(line, width / ratio);
  return (
    <PictureFrame
      {...framed(spec)}
      radius={radiusOf(spec, 4)}
      style={[inLine(height, size), { width: Math.round(height * ratio), height: Math.round(height) }]}
    />
  );
}

interface AddressProps {
  src: string;
  alt?: string;
  ratio?: number;
  radius?: number;
}

/** Across the full width. */
export function UiPictureAt({ src, alt = '', ratio, radius }: AddressProps) {
  const settled = useRatio(undefined, src, WIDE);
  return (
    <PictureFrame src={src} alt={alt} radius={radius} wide style={{ width: '100%', aspectRatio: ratio ?? settled }} />
  );
}

/** The widest picture that stands among words, in points. */
const WIDEST_IN_LINE = 48;

export function sitsInLine({ attrs }: UiElement): boolean {
  const width = widthOf(attrs.get('width'));
  return width === undefined || (pointsOf(width) ?? Infinity) <= WIDEST_IN_LINE;
}

export function floatSide({ attrs }: UiElement): 'left' | 'right' | undefined {
  const side = attrs.get('float');
  if (!side) return undefined;
  return side === 'right' ? 'right' : 'left';
}
