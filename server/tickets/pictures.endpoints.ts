import { defineEndpoints } from '../core/endpoints'
import { drawEmoji } from '../core/pictures/icons'
import { drawIntroduction, type Block } from '../core/pictures/introductions'
import { createSvg, drawBox, drawCircle, drawText, fillWithGradient, svgResponse, WHITE } from '../core/pictures/svg'
import { OFFLINE_STRATEGY_ID, strategies } from '../database/practice/strategies'

/** Draws the pictures of classes: those on their introductions, and the backgrounds of invitation posters. */

const ONLINE: Block[] = [
  { heading: '每天二十分钟，和同学一起练' },
  { points: ['每天一节课，听完写几句作业', '助教陪伴，有问题随时问', '每周一次班会，看看别人家怎么做'] },
]
const OFFLINE: Block[] = [
  { heading: '三天时间，把话说到孩子心里' },
  { picture: '/static/cover/emotion-1.png', title: '第一天 听', line: '先听懂孩子没有说出口的话。' },
  { picture: '/static/cover/talk-2.png', title: '第二天 说', line: '两人一组，练习不评判地说。' },
  { picture: '/static/cover/family-3.png', title: '第三天 约定', line: '写下全家都愿意遵守的约定。' },
]
const CLOSING: Block[] = [
  { heading: '适合谁来' },
  { text: '道理都懂，一到家里就用不出来的爸爸妈妈，也欢迎爷爷奶奶一起来。' },
]

/** The files are named after their strategy, such as `5.png`. */
const findStrategy = (file: string) => strategies.find(({ id }) => id === parseInt(file)) ?? strategies[0]

export default defineEndpoints({
  '/static/classIntro/*': {
    raw(_, { pathParam }) {
      const { id, name } = findStrategy(pathParam)
      const hero = { hero: `/static/cover/family-${id}.png`, title: name, line: '学得会，更要做得到' }
      const content = id === OFFLINE_STRATEGY_ID ? OFFLINE : ONLINE
      return svgResponse(drawIntroduction([hero, ...content, ...CLOSING]))
    },
  },

  /** The app adds the picture and the name of the user, and a QR code. */
  '/static/classInvitation/*': {
    raw(_, { pathParam }) {
      const centered = { isCentered: true }
      const poster = createSvg(654, 920, [
        fillWithGradient(654, 920, '#2fbbe4', '#109dc9', 'vertical'),
        drawCircle(600, 40, 150, WHITE, 0.12),
        drawBox(48, 260, 558, 604, { radius: 28, color: WHITE }),
        drawEmoji('herb', 96, 220, 96),
        drawEmoji('sunflower', 566, 222, 84),
        drawText(findStrategy(pathParam).name, 327, 130, 50, WHITE, { isCentered: true, isBold: true }),
        drawText('邀请你一起来学习', 327, 452, 30, '#5d6f78', centered),
        drawText('学得会，更要做得到', 327, 504, 30, '#5d6f78', centered),
        drawText('长按识别二维码报名', 327, 816, 24, '#8f959b', centered),
      ])
      return svgResponse(poster)
    },
  },
})
