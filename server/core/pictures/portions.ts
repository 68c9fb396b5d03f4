/** The picture that explains how to estimate the weight of food with the hand. */

import { drawEmoji } from './icons'
import { createSvg, drawBox, drawCircle, drawText, fillCanvas, WHITE } from './svg'

/**
 * One row for each entry, in this order. Texts are drawn on a single line without wrapping, so a
 * description has to fit between x 208 and the food, whose left edge is near 584. At size 26 that
 * is about 14 Chinese characters.
 */
const PORTIONS = [
  { hand: 'raised-fist-light', food: 'cooked-rice', title: '一拳主食', description: '一小碗米饭，约150克' },
  { hand: 'raised-hand-light', food: 'cut-of-meat', title: '一掌心肉类', description: '掌心大、小指厚，约50克' },
  { hand: 'palms-up-together-light', food: 'leafy-green', title: '一捧蔬菜', description: '双手捧起的叶菜，约100克' },
  { hand: 'raised-fist-light', food: 'red-apple', title: '一拳水果', description: '一个中等苹果，约200克' },
  { hand: 'palm-up-hand-light', food: 'peanuts', title: '一小把坚果', description: '铺满手心，约20克' },
  { hand: 'thumbs-up-light', food: 'butter', title: '一拇指油脂', description: '一节拇指大小，约5克' },
]
const WIDTH = 750
/**
 * Leaves room for the two centered lines at y 110 and 166, above the first box.
 */
const HEADING_HEIGHT = 220
const BOX_HEIGHT = 166

/** A box and the gap below it. */
const ROW_HEIGHT = 190
/**
 * Added to the gap of 24 that already follows the last box, so 44 remain below it.
 */
const BOTTOM_PADDING = 20

export function drawHandPortions(): string {
  // Grows with the list: six portions give 220 + 6 * 190 + 20 = 1380.
  const height = HEADING_HEIGHT + PORTIONS.length * ROW_HEIGHT + BOTTOM_PADDING
  const rows = PORTIONS.flatMap(({ hand, food, title, description }, index) => {
    // The third row, index 2, starts at 220 + 380 = 600, and its middle is 683.
    const top = HEADING_HEIGHT + index * ROW_HEIGHT
    const middle = top + BOX_HEIGHT / 2
    return [
      drawBox({ x: 30, y: top, width: 690, height: BOX_HEIGHT, radius: 24, color: WHITE }),
      drawCircle({ x: 120, y: middle, radius: 58, color: '#fff3e2' }),
      drawEmoji(hand, { x: 120, y: middle, size: 80 }),
      drawText(title, { x: 208, y: top + 74, size: 34, color: '#2b2f33', isBold: true }),
      drawText(description, { x: 208, y: top + 120, size: 26, color: '#666b70' }),
      drawEmoji(food, { x: 632, y: middle, size: 96 }),
    ]
  })
  return createSvg(WIDTH, height, [
    fillCanvas(WIDTH, height, '#e6f6ee'),
    drawText('没有秤，就用手', { x: WIDTH / 2, y: 110, size: 52, color: '#1d5c4a', isBold: true, isCentered: true }),
    drawText('以成年人的手为准，孩子的份量用孩子的手', {
      x: WIDTH / 2,
      y: 166,
      size: 26,
      color: '#4f8372',
      isCentered: true,
    }),
    ...rows,
  ])
}
