type Task = { due: number; run: () => void };

/**
 * Runs scheduled work in its own time, which goes faster or slower than the wall's, or stands still.
 * Work scheduled by other work counts from when that was due, so a chain keeps its rhythm at any pace.
 */
export class Clock {
  private tasks: Task[] = [];
  private timer: ReturnType<typeof setTimeout> | undefined;
  private running: Task | undefined;
  private anchor = { wall: performance.now(), own: 0 };

  constructor(private pace = 1) {}

  after(ms: number, run: () => void): void {
    const task = { due: (this.running?.due ?? this.now()) + ms, run };
    const place = this.tasks.findIndex((other) => other.due > task.due);
    this.tasks.splice(place < 0 ? this.tasks.length : place, 0, task);
    if (!this.running) this.arm();
  }

  /** 1 is life, 10 ten times as fast, 0 stands still. */
  setPace(pace: number): void {
    this.anchor = { wall: performance.now(), own: this.now() };
    this.pace = pace;
    this.arm();
  }

  clear(): void {
    this.tasks = [];
    clearTimeout(this.timer);
  }

  private now() {
    return this.anchor.own + (performance.now() - this.anchor.wall) * this.pace;
  }

  private arm() {
    clearTimeout(this.timer);
    const next = this.tasks[0];
    if (next && this.pace > 0) this.timer = setTimeout(() => this.runDue(), Math.max(0, (next.due - this.now()) / this.pace));
  }

  private runDue() {
    while (this.tasks[0] && this.tasks[0].due <= this.now()) {
      this.running = this.tasks.shift();
      try {
        this.running?.run();
      } catch (error) {
        console.error('Scheduled work failed.', error);
      }
    }
    this.running = undefined;
    this.arm();
  }
}
