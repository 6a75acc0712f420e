import { shiftedSigns } from '@/foundation/raised-signs';

import { childrenOf, findAll, localName, textOf, type XmlElement } from './xml';

/** What a formula says about a sign of its own, such as the brackets around a part. */
function ownSign(element: XmlElement, name: string): string | undefined {
  const properties = childrenOf(element).find((part) => part.name.endsWith('Pr'));
  const found = properties && findAll(properties, `m:${name}`)[0];
  return found && (found.attributes.get('m:val') ?? textOf(found));
}

/** Several signs over or under a line are held together. */
const grouped = (signs: string) => (/^(?:[\p{L}\p{M}\p{N}.,]*|\([^()]*\))$/u.test(signs) ? signs : `(${signs})`);

/** Operators that only programs see. */
const UNSEEN = /[\u2061-\u2064]/g;

/**
 * A formula as signs on one line. Office programs and web pages give its parts other names, but the same order. No number
 * joins the one that it is a power of.
 */
export function formulaSigns(element: XmlElement): string {
  const elements = childrenOf(element).filter(({ name }) => !/Pr$|(?:^|:)annotation/.test(name));
  if (elements.length === 0) return childrenOf(element).length > 0 ? '' : textOf(element).replace(/\s+/g, ' ').replace(UNSEEN, '');
  const parts = elements.map(formulaSigns);
  const [first = '', second = '', third = ''] = parts;
  switch (localName(element.name)) {
    case 'sSup':
    case 'msup':
    case 'mover':
    case 'limUpp':
      return first + shiftedSigns('sup', second);
    case 'sSub':
    case 'msub':
    case 'munder':
    case 'limLow':
      return first + shiftedSigns('sub', second);
    case 'sSubSup':
    case 'msubsup':
    case 'munderover':
      return first + shiftedSigns('sub', second) + shiftedSigns('sup', third);
    case 'sPre':
      return shiftedSigns('sub', first) + shiftedSigns('sup', second) + third;
    case 'nary':
      return `${ownSign(element, 'chr') ?? '∫'}${shiftedSigns('sub', first)}${shiftedSigns('sup', second)} ${third}`;
    case 'f':
    case 'mfrac': {
      const hasLine = element.attributes.get('linethickness') !== '0' && ownSign(element, 'type') !== 'noBar';
      return hasLine ? `${grouped(first)}/${grouped(second)}` : `${first} ${second}`;
    }
    case 'rad':
      return `${shiftedSigns('sup', first)}√${grouped(second)}`;
    case 'mroot':
      return `${shiftedSigns('sup', second)}√${grouped(first)}`;
    case 'msqrt':
      return `√${grouped(parts.join(''))}`;
    case 'd':
      return (ownSign(element, 'begChr') ?? '(') + parts.join(ownSign(element, 'sepChr') ?? '|') + (ownSign(element, 'endChr') ?? ')');
    case 'mfenced': {
      const { attributes } = element;
      return (attributes.get('open') ?? '(') + parts.join(attributes.get('separators') ?? ',') + (attributes.get('close') ?? ')');
    }
    case 'func':
    case 'mr':
    case 'mtr':
      return parts.join(' ');
    case 'm':
    case 'eqArr':
    case 'mtable':
    case 'oMathPara':
      return parts.join('; ');
    case 'acc':
      return first + (ownSign(element, 'chr') ?? '\u0302');
    default:
      return parts.join('');
  }
}
