import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { startVoiceActivity } from './voice-activity';
import type { VoiceActivityState } from './voice-activity-state';

const phone = vi.hoisted(() => ({ update: vi.fn(async () => {}), end: vi.fn(async () => {}) }));
vi.mock('@/platform/capabilities', () => ({ hasWidgets: () => true }));
vi.mock('@/platform/korvu-voice', () => ({ hasActivityOrbs: () => true, takeVoiceLinkOnce: () => false }));
vi.mock('@/platform/widgets', () => ({
  loadWidgetKit: () => ({ widgetsDirectory: null, createLiveActivity: () => ({ start: () => phone, getInstances: () => [] }) }),
}));

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const state = (status: string, startedAt = 0): VoiceActivityState => ({ status, glyph: 'mic.fill', orb: 'idle', startedAt });

it('changes once a second at most, and ends on the newest state', async () => {
  const activity = (await startVoiceActivity(state('Listening')))!;
  for (let time = 1; time <= 10; time += 1) activity.update(state(`Status ${time}`));
  vi.advanceTimersByTime(999);
  expect(phone.update).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(phone.update).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ status: 'Status 10' }), expect.any(Date));

  activity.update(state('Status 10', 5000));
  vi.advanceTimersByTime(5000);
  activity.update(state('Muted'));
  activity.end();
  activity.end();
  activity.update(state('Listening'));
  vi.advanceTimersByTime(5000);
  expect(phone.update).toHaveBeenCalledTimes(1);
  expect(phone.end).toHaveBeenCalledTimes(1);
});
