// `node scripts/draw-wallpapers.mjs [scene…]`: draws the app's own wallpapers from the scenes in `wallpapers/`, all of
// them if none is named. Run it after a change to a scene and commit what it writes; it takes two minutes.
import fs from 'node:fs';
import path from 'node:path';

import { chromium } from 'playwright-core';

import { needBrowser, root } from './lib/need.mjs';

/** The largest phone's screen. */
const WIDTH = 1290;
const HEIGHT = 2796;
/** Keeps the grain, which a lower quality would smooth away. */
const QUALITY = 0.94;

const scenes = path.join(root, 'scripts/wallpapers');
const read = (name) => fs.readFileSync(path.join(scenes, `${name}.glsl`), 'utf8');

const programOf = (scene) => `#version 300 es
precision highp float;
precision highp int;
uniform vec2 size;
out vec4 pixel;
${read('tools')}
${read(scene)}
void main() {
  vec2 corner = vec2(gl_FragCoord.x, size.y - gl_FragCoord.y) - 0.5;
  vec3 light = vec3(0.0);
  for (int part = 0; part < 9; part++) {
    vec2 within = (vec2(part % 3, part / 3) + 0.5) / 3.0;
    light += scene((corner + within) / size.x);
  }
  // A fine grain hides the steps between the 256 levels of a channel.
  float grain = random(corner) + random(corner + 4096.0) - 1.0;
  pixel = vec4(toStored(light / 9.0) + 1.8 * grain / 255.0, 1.0);
}`;

/** Runs in the browser: draws a program over a whole canvas and gives the picture as base64. */
function draw({ program, width, height, quality }) {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const gl = canvas.getContext('webgl2', { preserveDrawingBuffer: true });
  const linked = gl.createProgram();
  const add = (type, source) => {
    const shader = gl.createShader(type);
    gl.shaderSource(shader, source);
    gl.compileShader(shader);
    if (!gl.getShaderParameter(shader, gl.COMPILE_STATUS)) throw new Error(gl.getShaderInfoLog(shader));
    gl.attachShader(linked, shader);
  };
  // One triangle that covers the canvas.
  add(gl.VERTEX_SHADER, `#version 300 es
    void main() { gl_Position = vec4(vec2(gl_VertexID % 2, gl_VertexID / 2) * 4.0 - 1.0, 0.0, 1.0); }`);
  add(gl.FRAGMENT_SHADER, program);
  gl.linkProgram(linked);
  gl.useProgram(linked);
  gl.uniform2f(gl.getUniformLocation(linked, 'size'), width, height);
  // In strips, as the browser gives up on a drawing that takes too long.
  gl.enable(gl.SCISSOR_TEST);
  for (let strip = 0; strip < height; strip += 100) {
    gl.scissor(0, strip, width, 100);
    gl.drawArrays(gl.TRIANGLES, 0, 3);
    gl.finish();
  }
  return canvas.toDataURL('image/jpeg', quality).split(',')[1];
}

const everyScene = () =>
  fs
    .readdirSync(scenes)
    .map((file) => path.parse(file).name)
    .filter((name) => name !== 'tools');

const browser = await chromium.launch({
  executablePath: await needBrowser(),
  args: ['--disable-background-networking', '--use-angle=swiftshader', '--enable-unsafe-swiftshader'],
});
const page = await browser.newPage();
const wanted = process.argv.slice(2);
for (const scene of wanted.length > 0 ? wanted : everyScene()) {
  const program = programOf(scene);
  const picture = await page.evaluate(draw, { program, width: WIDTH, height: HEIGHT, quality: QUALITY });
  const file = path.join(root, 'assets/backgrounds', `${scene}.jpg`);
  fs.writeFileSync(file, picture, 'base64');
  console.log(`${scene}.jpg: ${Math.round(fs.statSync(file).size / 1024)} KB`);
}
await browser.close();
