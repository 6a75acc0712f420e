
/**
 * A browser gives each frame the time at which it was due. After a busy moment that lies before the start of the
 * animations that this very moment has begun, and for a frame they would run backwards, far beyond where they come
 * from. So no frame is earlier than the request for it.
 */
export const keepFrameTimes = () => {
  const request = window.requestAnimationFrame.bind(window);
  window.requestAnimationFrame = (draw) => {
    const asked = performance.now();
    return request((due) => draw(Math.max(due, asked)));
  };
};
