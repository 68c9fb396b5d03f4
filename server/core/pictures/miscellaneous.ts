/*
 * Builds fixed SVG illustrations as strings, one function for each picture. Every function hands
 * `createSvg` a width, a height and a list of elements in painting order, so an element covers
 * those listed before it. Coordinates are absolute within that canvas, so resizing a picture means
 * moving its elements too. No state is kept between calls, and the only input is `hasCar`, which
 * adds one emoji to the road picture.
 */
import { drawEmoji, drawIcon } from './icons'
import { createSvg, drawBox, drawCircle, drawShadow, fillWithGradient } from './svg'

/** For the page that users see while the platform is under maintenance. */
export const drawMaintenance = () =>
  createSvg(600, 460, [
    drawCircle(300, 220, 180, '#e3f4fb'),
    drawCircle(92, 116, 16, '#d2ebf5'),
    drawCircle(520, 90, 22, '#e3f4fb'),
    drawEmoji('cloud', 128, 190, 84),
    drawEmoji('cloud', 478, 160, 100),
    drawShadow(300, 372, 390, 0.08),
    drawEmoji('house-with-garden', 300, 256, 224),
    drawEmoji('hammer-and-wrench', 438, 318, 96),
    drawEmoji('construction', 160, 328, 84),
  ])

/** The logo of the class programme. */
export const drawProgrammeLogo = () =>
  createSvg(120, 120, [
    drawBox(0, 0, 120, 120, { radius: 34, color: '#e2552f' }),
    drawIcon('steering-wheel-bold', 60, 60, 84, '#fff'),
  ])

/**
 * The higher hill comes first so that the lower one overlaps it. Both close at y 620, the canvas
 * height in `drawRoad`.
 */
const HILLS = [
  '<path d="M0 260Q190 150 400 220T750 190V620H0Z" fill="#b9e2b1"/>',
  '<path d="M0 400Q260 300 480 380T750 340V620H0Z" fill="#94d09b"/>',
]
/**
 * Stroked twice, first wide and white, then thin and dashed as the centre line. It starts at y
 * 640, below the canvas, so the road enters from the lower edge.
 */
const ROAD_PATH = 'M90 640C330 590 660 560 560 450S150 400 210 310 470 280 452 214'

/** The steps of a class, as a road through hills. */
export const drawRoad = ({ hasCar }: { hasCar: boolean }) =>
  createSvg(750, 620, [
    fillWithGradient(750, 620, '#bfe8f7', '#f1fafd', 'vertical'),
    drawCircle(640, 90, 44, '#fff3b8'),
    drawEmoji('cloud', 170, 84, 100),
    drawEmoji('cloud', 480, 60, 66),
    ...HILLS,
    `<path d="${ROAD_PATH}" fill="none" stroke="#fff" stroke-width="58" stroke-linecap="round"/>`,
    `<path d="${ROAD_PATH}" fill="none" stroke="#f2c879" stroke-width="5" stroke-dasharray="20 18"/>`,
    drawEmoji('house-with-garden', 462, 158, 122),
    drawEmoji('deciduous-tree', 660, 300, 120),
    drawEmoji('evergreen-tree', 70, 320, 100),
    drawEmoji('triangular-flag', 300, 296, 56),
    drawEmoji('triangular-flag', 622, 430, 64),
    hasCar ? drawEmoji('automobile', 410, 356, 96) : '',
  ])
