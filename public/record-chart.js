/**
 * Draws the record chart of the web app, in a frame that reaches nothing else of it: `recordChart`
 * holds all that is drawn, with its texts finished. A press on an effort is told to the app.
 */
const SVG = 'http://www.w3.org/2000/svg';
const MARGIN = { left: 46, right: 18, top: 22, bottom: 30 };
const { points, ticks, min, max, colors, badges } = globalThis.recordChart;
const container = document.getElementById('container');

function make(name, attributes, parent, text) {
  const element = document.createElementNS(SVG, name);
  for (const [key, value] of Object.entries(attributes)) element.setAttribute(key, value);
  if (text !== undefined) element.textContent = text;
  parent.append(element);
  return element;
}

function sendRecordClick(recordId) {
  globalThis.ReactNativeWebView?.postMessage(JSON.stringify({ type: 'record-click', recordId }));
}

/** Level at every point, so that the curve never goes beyond the values. */
const curve = (dots) =>
  dots
    .map(({ x, y }, at) => {
      const before = dots[at - 1];
      if (!before) return `M${x},${y}`;
      const middle = (before.x + x) / 2;
      return `C${middle},${before.y} ${middle},${y} ${x},${y}`;
    })
    .join('');

function showTooltip({ x, y, title, value }, width) {
  const tip = document.createElement('div');
  const head = document.createElement('b');
  head.textContent = title;
  const line = document.createElement('div');
  line.textContent = value;
  tip.append(head, line);
  tip.className = 'tip';
  tip.style.background = colors.inset;
  tip.style.borderColor = colors.line;
  container.append(tip);
  const left = Math.min(Math.max(0, x - tip.offsetWidth / 2), width - tip.offsetWidth);
  const above = y - tip.offsetHeight - 16;
  tip.style.left = `${left}px`;
  tip.style.top = `${above < 0 ? y + 16 : above}px`;
}

const hideTooltip = () => container.querySelector('.tip')?.remove();

/** Half as wide as the strip in which a press means this point and not its neighbour. */
const REACH = 16;

function drawPoint(dot, svg, width, reach) {
  const { x, y, place } = dot;
  const group = make(
    'g',
    { role: 'button', tabindex: 0, 'aria-label': `${dot.title}, ${dot.value}` },
    svg,
  );
  const halo = make('circle', { cx: x, cy: y, r: 16, fill: colors.accent, opacity: 0 }, group);
  make(
    'circle',
    {
      ...{ cx: x, cy: y, r: place ? 9 : 3.5, fill: badges[place - 1] ?? '#AEB8CA' },
      ...{ stroke: '#FFFFFF', 'stroke-width': place ? 2 : 1.5 },
    },
    group,
  );
  if (place) make('text', { x, y: y + 4, class: 'badge' }, group, place);
  make(
    'rect',
    { x: x - reach, y: y - 24, width: 2 * reach, height: 48, fill: 'none', class: 'reach' },
    group,
  );
  const enter = () => {
    hideTooltip();
    halo.setAttribute('opacity', 0.16);
    showTooltip(dot, width);
  };
  const leave = () => {
    halo.setAttribute('opacity', 0);
    hideTooltip();
  };
  for (const name of ['mouseenter', 'focus']) group.addEventListener(name, enter);
  for (const name of ['mouseleave', 'blur']) group.addEventListener(name, leave);
  const pick = (event) => {
    event.preventDefault();
    event.stopPropagation();
    sendRecordClick(dot.id);
  };
  group.addEventListener('click', pick);
  group.addEventListener('keydown', (event) => {
    if (event.key === 'Enter' || event.key === ' ') pick(event);
  });
}

function createChart() {
  container.replaceChildren();
  const width = container.clientWidth;
  if (!width) return;
  const height = Math.max(140, container.clientHeight);
  const right = width - MARGIN.right;
  const bottom = height - MARGIN.bottom;
  const heightOf = (value) =>
    MARGIN.top + (1 - (value - min) / (max - min || 1)) * (bottom - MARGIN.top);
  const last = points.length - 1;
  const [first, end] = [MARGIN.left + 12, right - 12];
  const dots = points.map((point, at) => ({
    ...point,
    x: last ? first + (at / last) * (end - first) : (first + end) / 2,
    y: heightOf(point.y),
  }));

  const svg = make('svg', { width, height }, container);
  const shade = make('linearGradient', { id: 'shade', x2: 0, y2: 1 }, make('defs', {}, svg));
  make('stop', { offset: 0, 'stop-color': colors.accent, 'stop-opacity': 0.14 }, shade);
  make('stop', { offset: 1, 'stop-color': colors.accent, 'stop-opacity': 0.01 }, shade);
  for (const { value, label } of ticks) {
    const y = heightOf(value);
    make(
      'line',
      { x1: MARGIN.left, x2: right, y1: y, y2: y, stroke: colors.line, 'stroke-dasharray': '4 4' },
      svg,
    );
    make(
      'text',
      { x: MARGIN.left - 8, y: y + 4, fill: colors.muted, 'text-anchor': 'end' },
      svg,
      label,
    );
  }
  const path = curve(dots);
  make('path', { d: `${path}V${bottom}H${dots[0].x}Z`, fill: 'url(#shade)' }, svg);
  make('path', { d: path, fill: 'none', stroke: colors.accent, 'stroke-width': 2.25 }, svg);
  for (const [at, { label, x: middle }] of dots.entries()) {
    if (!label) continue;
    const anchor = last === 0 || (at > 0 && at < last) ? 'middle' : at === 0 ? 'start' : 'end';
    const x = { start: MARGIN.left, middle, end: right }[anchor];
    make('text', { x, y: height - 8, fill: colors.muted, 'text-anchor': anchor }, svg, label);
  }
  const reach = Math.min(REACH, last ? (end - first) / last / 2 : REACH);
  for (const dot of dots) drawPoint(dot, svg, width, reach);
}

/** Once the fonts are there, or can't be had; and again whenever the room changes. */
function startChart() {
  const draw = () => new ResizeObserver(createChart).observe(container);
  document.fonts.load('500 12px "XELTO Numbers"').then(draw, draw);
}

startChart();
