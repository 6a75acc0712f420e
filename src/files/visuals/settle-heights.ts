import { MAX_FRAME_HEIGHT, MIN_FRAME_HEIGHT } from './frame-heights';

/**
 * Runs in the host page, as text: makes the function that takes the heights which a page reports, and passes on those that
 * its frame shall have.
 *
 * A page may grow only because its frame did. Such a page is held after some quick growths. It gets one more after a pause,
 * with which a page that moves by itself may have come to rest. One that goes on changing while it is held surely moves by
 * itself, and gets the height at which it rests: once, or else it could push what is below it away for as long as it runs.
 * It gets another one when it has shrunk since, or when the person has pressed something in it.
 */
export const SETTLE_HEIGHTS = `function (pass, overdue) {
  var QUIET = 160, LIMIT = 2000, QUICK = 400, REST = 400, GROWTHS = 5;
  var settled = false, latest = 0, taken = 0, quiet = 0, limit = 0;
  var grown = -Infinity, growths = 0, stuck = false, tried = false, rested = false, rest = 0;

  var hold = function () {
    stuck = true;
    if (tried) return;
    tried = true;
    rest = setTimeout(function () {
      stuck = false;
      growths = GROWTHS - 1;
      grown = performance.now();
      take(latest);
    }, REST);
  };

  var take = function (height) {
    settled = true;
    clearTimeout(quiet);
    clearTimeout(limit);
    if (height === taken) return;
    if (height > taken && taken > 0) {
      if (stuck) return;
      var now = performance.now();
      growths = now - grown < QUICK ? growths + 1 : 1;
      grown = now;
      if (growths > GROWTHS) return hold();
    } else {
      growths = 0;
      tried = rested = false;
    }
    taken = height;
    pass(height);
  };

  var isPressed = function () { return Boolean(navigator.userActivation && navigator.userActivation.isActive); };

  var release = function () {
    rested = true;
    stuck = false;
    growths = 0;
    grown = -Infinity;
    take(latest);
  };

  var settle = function (reported, loaded) {
    if (!(reported > 0)) return;
    var height = Math.min(${MAX_FRAME_HEIGHT}, Math.max(${MIN_FRAME_HEIGHT}, Math.ceil(reported)));
    var changed = height !== latest;
    latest = height;
    if (settled) {
      if (stuck && changed && (!rested || isPressed())) {
        clearTimeout(rest);
        rest = setTimeout(release, REST);
      }
      take(height);
      return;
    }
    clearTimeout(quiet);
    if (loaded) quiet = setTimeout(function () { take(latest); }, QUIET);
    if (!limit) limit = setTimeout(function () { take(latest); overdue(); }, LIMIT);
  };
  settle.stop = function () {
    clearTimeout(quiet);
    clearTimeout(limit);
    clearTimeout(rest);
  };
  return settle;
}`;
