/*
 * Runs the share of drawShare that is numbered 2.
 */
import { drawShare } from './replies';

await drawShare(2);
