import { drawEmoji, svg } from './artwork'
import { drawCircle, drawText, fillCanvas } from './scenes'

const MEASURES = [
  ['raised-fist-light', 'cooked-rice', '一拳主食', '一小碗米饭，约150克'],
  ['raised-hand-light', 'cut-of-meat', '一掌心肉类', '掌心大、小指厚，约50克'],
  ['palms-up-together-light', 'leafy-green', '一捧蔬菜', '双手捧起的叶菜，约100克'],
  ['raised-fist-light', 'red-apple', '一拳水果', '一个中等苹果，约200克'],
  ['palm-up-hand-light', 'peanuts', '一小把坚果', '铺满手心，约20克'],
  ['thumbs-up-light', 'butter', '一拇指油脂', '一节拇指大小，约5克'],
]
const TOP = 220
const ROW = 190

/** Explains how to estimate the weight of food with the hand. */
export function drawPortions(): string {
  const height = TOP + MEASURES.length * ROW + 20
  const rows = MEASURES.map(([hand, food, title, note], i) => {
    const y = TOP + i * ROW
    return [
      `<rect x="30" y="${y}" width="690" height="166" rx="24" fill="#fff"/>`,
      drawCircle(120, y + 83, 58, '#fff3e2'),
      drawEmoji(hand, 120, y + 83, 80),
      drawText(title, 208, y + 74, 34, '#2b2f33', 'font-weight="700"'),
      drawText(note, 208, y + 120, 26, '#666b70'),
      drawEmoji(food, 632, y + 83, 96),
    ].join('')
  })
  const heading =
    drawText('没有秤，就用手', 375, 110, 52, '#1d5c4a', 'font-weight="700" text-anchor="middle"') +
    drawText('以成年人的手为准，孩子的份量用孩子的手', 375, 166, 26, '#4f8372', 'text-anchor="middle"')
  return svg(750, height, fillCanvas(750, height, '#e6f6ee') + heading + rows.join(''))
}
