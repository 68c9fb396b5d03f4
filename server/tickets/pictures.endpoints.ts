import { family } from '../core/family'
import { art, svg, svgResponse } from '../core/pictures/artwork'
import { introduction, type Block } from '../core/pictures/introductions'
import { disc, gradient, text, whole } from '../core/pictures/scenes'
import { OFFLINE_STRATEGY, strategies } from '../world/practice/runs'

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

const strategyIn = (file: string) => strategies.find(({ id }) => id === parseInt(file)) ?? strategies[0]

export default family({
  '/static/classIntro/*': {
    raw(_, { rest }) {
      const { id, name } = strategyIn(rest)
      const hero = { hero: `/static/cover/family-${id}.png`, title: name, line: '学得会，更要做得到' }
      return svgResponse(introduction([hero, ...(id === OFFLINE_STRATEGY ? OFFLINE : ONLINE), ...CLOSING]))
    },
  },

  /** The app draws face, name and code onto it. */
  '/static/classInvitation/*': {
    raw(_, { rest }) {
      const line = (words: string, y: number, size: number, fill: string, weight = 400) =>
        text(words, 327, y, size, fill, `text-anchor="middle" font-weight="${weight}"`)
      const parts = [
        gradient('#2fbbe4', '#109dc9', true),
        whole(654, 920),
        disc(600, 40, 150, '#fff', 0.12),
        '<rect x="48" y="260" width="558" height="604" rx="28" fill="#fff"/>',
        art('herb', 96, 220, 96),
        art('sunflower', 566, 222, 84),
        line(strategyIn(rest).name, 130, 50, '#fff', 700),
        line('邀请你一起来学习', 452, 30, '#5d6f78'),
        line('学得会，更要做得到', 504, 30, '#5d6f78'),
        line('长按识别二维码报名', 816, 24, '#8f959b'),
      ]
      return svgResponse(svg(654, 920, parts.join('')))
    },
  },
})
