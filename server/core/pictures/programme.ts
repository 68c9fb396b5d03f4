/**
 * Pictures for the class programme. At its end, parents receive a "driver's license", so the pictures show a steering
 * wheel, a road and a car.
 */

import { drawEmoji, drawIcon } from './icons'
import { createSvg, drawBox, drawCircle, fillWithGradient } from './svg'

export const drawProgrammeLogo = () =>
  createSvg(120, 120, [
    drawBox({ x: 0, y: 0, width: 120, height: 120, radius: 34, color: '#e2552f' }),
    drawIcon('steering-wheel-bold', { x: 60, y: 60, size: 84, color: '#fff' }),
  ])

const HILLS = [
  '<path d="M0 260Q190 150 400 220T750 190V620H0Z" fill="#b9e2b1"/>',
  '<path d="M0 400Q260 300 480 380T750 340V620H0Z" fill="#94d09b"/>',
]

/** Winds from the bottom left up to the house. */
const ROAD_PATH = 'M90 640C330 590 660 560 560 450S150 400 210 310 470 280 452 214'

/** The way to the end of a class, or to its exam. */
export const drawRoadToHouse = ({ hasCar }: { hasCar: boolean }) =>
  createSvg(750, 620, [
    fillWithGradient(750, 620, '#bfe8f7', '#f1fafd', 'vertical'),
    drawCircle({ x: 640, y: 90, radius: 44, color: '#fff3b8' }),
    drawEmoji('cloud', { x: 170, y: 84, size: 100 }),
    drawEmoji('cloud', { x: 480, y: 60, size: 66 }),
    ...HILLS,
    `<path d="${ROAD_PATH}" fill="none" stroke="#fff" stroke-width="58" stroke-linecap="round"/>`,
    `<path d="${ROAD_PATH}" fill="none" stroke="#f2c879" stroke-width="5" stroke-dasharray="20 18"/>`,
    drawEmoji('house-with-garden', { x: 462, y: 158, size: 122 }),
    drawEmoji('deciduous-tree', { x: 660, y: 300, size: 120 }),
    drawEmoji('evergreen-tree', { x: 70, y: 320, size: 100 }),
    drawEmoji('triangular-flag', { x: 300, y: 296, size: 56 }),
    drawEmoji('triangular-flag', { x: 622, y: 430, size: 64 }),
    hasCar ? drawEmoji('automobile', { x: 410, y: 356, size: 96 }) : '',
  ])
