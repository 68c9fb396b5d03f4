/** Draws the pictures of classes: those on their introductions, and the backgrounds of invitation posters. */

import { defineEndpoints } from '../core/endpoints'
import { drawEmoji } from '../core/pictures/icons'
import { drawIntroduction, type Block } from '../core/pictures/introductions'
import {
  createSvg,
  drawBox,
  drawCircle,
  drawText,
  fillWithGradient,
  createSvgResponse,
  WHITE,
} from '../core/pictures/svg'
import { OFFLINE_STRATEGY_ID, requireStrategy, type Strategy } from '../database/practice/strategies'

const SLOGAN = '学得会，更要做得到'

export default defineEndpoints({
  '/static/classIntro/*': {
    raw: (_, { pathParam }) => createSvgResponse(drawClassIntroduction(getClassByFileName(pathParam))),
  },

  '/static/classInvitation/*': {
    raw: (_, { pathParam }) => createSvgResponse(drawInvitationBackground(getClassByFileName(pathParam))),
  },
})

/** Finds the class for a file such as `5.png`. The number is the id of the class, which the API calls a strategy. */
const getClassByFileName = (fileName: string) => requireStrategy(parseInt(fileName))

/** The middle part of the introduction to an online class. */
const ONLINE_BLOCKS: Block[] = [
  { heading: '每天二十分钟，和同学一起练' },
  { points: ['每天一节课，听完写几句作业', '助教陪伴，有问题随时问', '每周一次班会，看看别人家怎么做'] },
]
const OFFLINE_BLOCKS: Block[] = [
  { heading: '三天时间，把话说到孩子心里' },
  { picture: '/static/cover/emotion-1.png', title: '第一天 听', description: '先听懂孩子没有说出口的话。' },
  { picture: '/static/cover/talk-2.png', title: '第二天 说', description: '两人一组，练习不评判地说。' },
  { picture: '/static/cover/family-3.png', title: '第三天 约定', description: '写下全家都愿意遵守的约定。' },
]

/** The end of each introduction. */
const CLOSING_BLOCKS: Block[] = [
  { heading: '适合谁来' },
  { text: '道理都懂，一到家里就用不出来的爸爸妈妈，也欢迎爷爷奶奶一起来。' },
]

function drawClassIntroduction({ id, name }: Strategy) {
  const titleBlock = { hero: `/static/cover/family-${id}.png`, title: name, subtitle: SLOGAN }
  const content = id === OFFLINE_STRATEGY_ID ? OFFLINE_BLOCKS : ONLINE_BLOCKS
  return drawIntroduction([titleBlock, ...content, ...CLOSING_BLOCKS])
}

const GRAY = '#5d6f78'

/** The size of the invitation that the app draws on this background. */
const POSTER = { width: 654, height: 920 }
const POSTER_CENTER = POSTER.width / 2

/** Draws the background of an invitation. The app adds the picture and the name of the user, and a QR code. */
function drawInvitationBackground({ name }: Strategy) {
  const { width, height } = POSTER
  const centered = { x: POSTER_CENTER, isCentered: true }
  return createSvg(width, height, [
    fillWithGradient(width, height, '#2fbbe4', '#109dc9', 'vertical'),
    drawCircle({ x: 600, y: 40, radius: 150, color: WHITE, opacity: 0.12 }),
    drawBox({ x: 48, y: 260, width: 558, height: 604, radius: 28, color: WHITE }),
    drawEmoji('herb', { x: 96, y: 220, size: 96 }),
    drawEmoji('sunflower', { x: 566, y: 222, size: 84 }),
    drawText(name, { ...centered, y: 130, size: 50, color: WHITE, isBold: true }),
    drawText('邀请你一起来学习', { ...centered, y: 452, size: 30, color: GRAY }),
    drawText(SLOGAN, { ...centered, y: 504, size: 30, color: GRAY }),
    drawText('长按识别二维码报名', { ...centered, y: 816, size: 24, color: '#8f959b' }),
  ])
}
