import { drawEmoji, drawIcon, svg } from './artwork'
import { drawCircle, defineGradient, drawText, fillCanvas } from './scenes'
import { drawEmojiIcon } from './words'

/** The pictures of the campaigns. They are empty in the places where a page shows texts. */

const CENTRED = 'text-anchor="middle"'
const HEADLINE = `${CENTRED} font-weight="700" letter-spacing="4"`
const GOLD = '#ffe3a3'

const box = (x: number, y: number, width: number, height: number, radius: number, fill: string, more = '') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" fill="${fill}" ${more}/>`

interface Head {
  colours: [from: string, to: string, ink: string]
  words: [title: string, line: string]
  things: [middle: string, left: string, right: string]
}

const head =
  ({ colours: [from, to, ink], words, things }: Head) =>
  () =>
    svg(
      750,
      520,
      defineGradient(from, to, true) +
        fillCanvas(750, 520) +
        drawCircle(375, 400, 190, '#fff', 0.14) +
        drawCircle(375, 400, 140, '#fff', 0.18) +
        drawText(words[0], 375, 130, 72, ink, HEADLINE) +
        drawText(words[1], 375, 196, 30, ink, CENTRED) +
        drawEmoji(things[0], 375, 376, 220) +
        drawEmoji(things[1], 130, 350, 130, -10) +
        drawEmoji(things[2], 620, 350, 130, 10) +
        drawEmoji('sparkles', 680, 70, 56) +
        drawEmoji('sparkles', 66, 200, 44),
    )

const tasksBanner = () =>
  svg(
    690,
    300,
    defineGradient('#ff8a4c', '#ffc06b') +
      fillCanvas(690, 300) +
      drawCircle(530, 150, 120, '#fff', 0.25) +
      drawText('做任务，抽好礼', 44, 140, 48, '#fff', 'font-weight="700"') +
      drawText('每天两件小事，领一张抽奖券', 44, 196, 26, '#fff') +
      drawEmoji('wrapped-gift', 530, 150, 170),
  )

const plate = (width: number, from: string, to: string, edge: string) => () =>
  svg(
    width,
    96,
    defineGradient(from, to, true) + box(3, 3, width - 6, 90, 45, 'url(#g)', `stroke="${edge}" stroke-width="5"`),
  )

/** The number is written on the white slip, the button stands under it. */
const ticketCard = (from: string, to: string, thing: string) => () =>
  svg(
    580,
    700,
    defineGradient(from, to, true) +
      box(0, 90, 580, 610, 40, 'url(#g)') +
      drawEmoji(thing, 290, 110, 200) +
      drawText('恭喜获得抽奖券', 290, 290, 46, '#fff', HEADLINE) +
      box(60, 340, 460, 160, 20, '#fffaf0') +
      drawCircle(60, 420, 18, from) +
      drawCircle(520, 420, 18, from),
  )

const medal = (colour: string, drawing: string) => () =>
  svg(300, 80, box(20, 10, 280, 60, 30, colour) + drawEmoji(drawing, 40, 40, 78))

const notice = (drawing: string, title: string, line: string) => () =>
  svg(
    750,
    1100,
    defineGradient('#dff3fb', '#fff', true) +
      fillCanvas(750, 1100) +
      drawCircle(375, 400, 190, '#fff', 0.8) +
      drawEmoji(drawing, 375, 400, 230) +
      drawText(title, 375, 700, 46, '#2b2f33', HEADLINE) +
      drawText(line, 375, 770, 28, '#666b70', CENTRED),
  )

const STEPS = [
  ['headphone', '每天一节小课', '十分钟，弄懂一个育儿问题'],
  ['speech-balloon', '助教全程陪伴', '你的每个困惑，都有人回应'],
  ['seedling', '看得见的改变', '二十一天，养成全家的好习惯'],
]
const promotion = () =>
  svg(
    750,
    1500,
    defineGradient('#ffe9d2', '#fffaf3', true) +
      fillCanvas(750, 1500) +
      drawText('家庭陪伴计划', 375, 170, 72, '#8a4a1f', HEADLINE) +
      drawText('二十一天，有人陪你一起改变', 375, 240, 32, '#a8743a', CENTRED) +
      drawCircle(375, 500, 190, '#fff', 0.7) +
      drawEmoji('house-with-garden', 375, 490, 260) +
      STEPS.map(([drawing, title, line], i) => {
        const y = 770 + i * 220
        return (
          box(50, y, 650, 190, 28, '#fff') +
          drawEmoji(drawing, 150, y + 95, 110) +
          drawText(title, 240, y + 84, 38, '#2b2f33', 'font-weight="700"') +
          drawText(line, 240, y + 136, 28, '#666b70')
        )
      }).join(''),
  )

/** Portrait, name, number, edition and QR code are laid into its gaps. */
const ticketTemplate = () =>
  svg(
    680,
    1252,
    defineGradient('#fff1dc', '#fffdf8', true) +
      fillCanvas(680, 1252) +
      box(20, 20, 640, 1212, 24, 'none', 'stroke="#b3261e" stroke-width="6"') +
      drawEmoji('party-popper', 340, 170, 150) +
      drawText('VelmoraAI发布礼', 340, 350, 58, '#b3261e', HEADLINE) +
      drawText('入 场 券', 340, 430, 44, '#a8743a', HEADLINE) +
      drawCircle(340, 608, 90, '#d9a961') +
      drawText('诚邀您共同见证', 340, 930, 32, '#a8743a', CENTRED) +
      box(60, 1010, 560, 194, 20, '#b3261e') +
      drawText('长按扫码免费领取入场券', 256, 1096, 28, '#fff') +
      drawText('Velmora · 万人共创', 256, 1146, 24, GOLD),
  )

const ticketSample = () =>
  svg(
    680,
    420,
    defineGradient('#fff1dc', '#fffdf8', true) +
      box(0, 0, 680, 420, 24, 'url(#g)') +
      box(16, 16, 648, 388, 16, 'none', 'stroke="#d9a961" stroke-width="4"') +
      drawText('VelmoraAI发布礼入场券', 340, 96, 42, '#b3261e', HEADLINE) +
      drawCircle(340, 206, 70, '#f6dfb4') +
      drawEmoji('woman-light', 340, 206, 104) +
      box(240, 296, 200, 48, 24, '#b3261e') +
      drawText('您的姓名', 340, 330, 26, '#fff', CENTRED) +
      drawText('样票', 340, 380, 22, '#a8743a', CENTRED),
  )

const mark = (name: string, colour: string) => () => svg(96, 96, drawIcon(name, 48, 48, 92, colour))

export const campaignPictures: [path: RegExp, draw: () => string][] = [
  [
    /\/campaign\/lottery-head\./,
    head({
      colours: ['#ff7a45', '#ffc98a', '#fff'],
      words: ['做任务 抽好礼', '每天两件小事，全家更健康'],
      things: ['wrapped-gift', 'admission-tickets', 'trophy'],
    }),
  ],
  [
    /\/campaign\/quiz-head\./,
    head({
      colours: ['#7d1016', '#a81c20', GOLD],
      words: ['元宵猜灯谜', '赏花灯，猜灯谜，赢好礼'],
      things: ['full-moon', 'red-paper-lantern', 'red-paper-lantern'],
    }),
  ],
  [
    /\/campaign\/contest-head\./,
    head({
      colours: ['#109dc9', '#a5e0f0', '#fff'],
      words: ['我家的小故事', '用耳朵，为打动你的故事投票'],
      things: ['studio-microphone', 'open-book', 'musical-notes'],
    }),
  ],
  [/\/campaign\/tasks-banner\./, tasksBanner],
  [/\/campaign\/lantern\./, () => drawEmojiIcon('red-paper-lantern')],
  [/\/campaign\/ribbon\./, () => drawEmojiIcon('ribbon')],
  [/\/campaign\/promotion\./, promotion],
  [/\/campaign\/ticket-template\./, ticketTemplate],
  [/\/campaign\/ticket-sample\./, ticketSample],
  [
    /\/campaign\/join-button\./,
    () => svg(560, 96, box(0, 0, 560, 96, 48, '#f0592b') + drawText('立即参加', 280, 61, 36, '#fff', HEADLINE)),
  ],
  [/\/growth\/new-activity-bgimg\./, () => svg(240, 60, box(0, 34, 220, 20, 10, '#ffd29a'))],
  [/\/growth\/new-activity-title\./, plate(360, '#ff9a56', '#f0592b', '#ffe9cf')],
  [/\/growth\/new-activity-modal\./, ticketCard('#ff8a4c', '#f0592b', 'wrapped-gift')],
  [/\/growth\/new-activity-arrow\./, mark('caret-right', '#f0592b')],
  [/\/growth\/new-guide\./, notice('mobile-phone', '请在Velmora中打开', '点击右上角，选择“在浏览器中打开”')],
  [/\/growth\/new-modal\./, ticketCard('#cf3a30', '#a81c20', 'red-paper-lantern')],
  [/\/growth\/labels\./, plate(340, '#cf3a30', '#8f1419', '#f2c879')],
  [/\/growth\/title-img\./, plate(520, '#fff0c2', '#f5c363', '#fff6dc')],
  [/\/growth\/yxiao\./, mark('caret-right', GOLD)],
  [/\/growth\/new-rule-img\./, mark('question', GOLD)],
  [/\/growth\/new-selected\./, mark('check-circle-fill', '#b3261e')],
  [/\/growth\/new-select\./, mark('circle', '#c9a27a')],
  [/\/growth\/first-prizes\./, medal('#ffe08a', '1st-place-medal')],
  [/\/growth\/second-prizes\./, medal('#e4e9ee', '2nd-place-medal')],
  [/\/growth\/third-prizes\./, medal('#f6cfae', '3rd-place-medal')],
  [/\/home\/no-start\./, notice('hourglass-not-done', '活动还没有开始', '好故事正在路上，过几天再来听吧')],
  [/\/study\/verify-sign\./, mark('seal-check-fill', '#2aae67')],
  [/\/study\/already-verify\./, mark('seal-warning-fill', '#f0a020')],
]
