import { number, record } from '@/foundation/readers';

/** Whether the sign-in service itself has said no. Every other failure may pass: there is no network, or it is busy. */
export function isRefusal(error: unknown): boolean {
  const status = number(record(error)?.status) ?? 0;
  return status >= 400 && status < 500 && status !== 429;
}
