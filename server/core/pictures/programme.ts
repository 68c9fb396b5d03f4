/** The logo of the class programme. At its end, parents receive a "driver's license", so it shows a steering wheel. */

import { drawIcon } from './icons'
import { createSvg, drawBox } from './svg'

export const drawProgrammeLogo = () =>
  createSvg(120, 120, [
    drawBox({ x: 0, y: 0, width: 120, height: 120, radius: 34, color: '#e2552f' }),
    drawIcon('steering-wheel-bold', { x: 60, y: 60, size: 84, color: '#fff' }),
  ])
