/** The pictures of the campaigns. Some have gaps into which a page writes its texts. */

import { drawEmoji, drawIcon } from './icons'
import { drawSmallEmoji } from './smallPictures'
import { createSvg, defineGradient, drawBox, drawCircle, drawText, fillWithGradient, GRADIENT, WHITE } from './svg'

const CENTERED = { isCentered: true }
const HEADLINE = { isBold: true, isCentered: true, letterSpacing: 4 }
const GOLD = '#ffe3a3'
const RED = '#b3261e'
const ORANGE = '#f0592b'
const BROWN = '#a8743a'

interface Header {
  colors: { top: string; bottom: string; text: string }
  title: string
  subtitle: string
  emoji: { center: string; left: string; right: string }
}

const drawHeader = ({ colors, title, subtitle, emoji }: Header) =>
  createSvg(750, 520, [
    fillWithGradient(750, 520, colors.top, colors.bottom, 'vertical'),
    drawCircle({ x: 375, y: 400, radius: 190, color: WHITE, opacity: 0.14 }),
    drawCircle({ x: 375, y: 400, radius: 140, color: WHITE, opacity: 0.18 }),
    drawText(title, { x: 375, y: 130, size: 72, color: colors.text, ...HEADLINE }),
    drawText(subtitle, { x: 375, y: 196, size: 30, color: colors.text, ...CENTERED }),
    drawEmoji(emoji.center, { x: 375, y: 376, size: 220 }),
    drawEmoji(emoji.left, { x: 130, y: 350, size: 130, rotation: -10 }),
    drawEmoji(emoji.right, { x: 620, y: 350, size: 130, rotation: 10 }),
    drawEmoji('sparkles', { x: 680, y: 70, size: 56 }),
    drawEmoji('sparkles', { x: 66, y: 200, size: 44 }),
  ])

const drawLotteryHeader = () =>
  drawHeader({
    colors: { top: '#ff7a45', bottom: '#ffc98a', text: WHITE },
    title: '做任务 抽好礼',
    subtitle: '每天两件小事，全家更健康',
    emoji: { center: 'wrapped-gift', left: 'admission-tickets', right: 'trophy' },
  })

const drawQuizHeader = () =>
  drawHeader({
    colors: { top: '#7d1016', bottom: '#a81c20', text: GOLD },
    title: '元宵猜灯谜',
    subtitle: '赏花灯，猜灯谜，赢好礼',
    emoji: { center: 'full-moon', left: 'red-paper-lantern', right: 'red-paper-lantern' },
  })

const drawContestHeader = () =>
  drawHeader({
    colors: { top: '#109dc9', bottom: '#a5e0f0', text: WHITE },
    title: '我家的小故事',
    subtitle: '用耳朵，为打动你的故事投票',
    emoji: { center: 'studio-microphone', left: 'open-book', right: 'musical-notes' },
  })

const drawTasksBanner = () =>
  createSvg(690, 300, [
    fillWithGradient(690, 300, '#ff8a4c', '#ffc06b'),
    drawCircle({ x: 530, y: 150, radius: 120, color: WHITE, opacity: 0.25 }),
    drawText('做任务，抽好礼', { x: 44, y: 140, size: 48, color: WHITE, isBold: true }),
    drawText('每天两件小事，领一张抽奖券', { x: 44, y: 196, size: 26, color: WHITE }),
    drawEmoji('wrapped-gift', { x: 530, y: 150, size: 170 }),
  ])

const drawJoinButton = () =>
  createSvg(560, 96, [
    drawBox({ x: 0, y: 0, width: 560, height: 96, radius: 48, color: ORANGE }),
    drawText('立即参加', { x: 280, y: 61, size: 36, color: WHITE, ...HEADLINE }),
  ])

/** The background of a title. */
const drawTitlePlate = (width: number, topColor: string, bottomColor: string, stroke: string) =>
  createSvg(width, 96, [
    defineGradient(topColor, bottomColor, 'vertical'),
    drawBox({ x: 3, y: 3, width: width - 6, height: 90, radius: 45, color: GRADIENT, stroke, strokeWidth: 5 }),
  ])

/** A lottery ticket. The page writes the number into the white field, and shows a button below it. */
const drawLotteryTicket = (topColor: string, bottomColor: string, emoji: string) =>
  createSvg(580, 700, [
    defineGradient(topColor, bottomColor, 'vertical'),
    drawBox({ x: 0, y: 90, width: 580, height: 610, radius: 40, color: GRADIENT }),
    drawEmoji(emoji, { x: 290, y: 110, size: 200 }),
    drawText('恭喜获得抽奖券', { x: 290, y: 290, size: 46, color: WHITE, ...HEADLINE }),
    drawBox({ x: 60, y: 340, width: 460, height: 160, radius: 20, color: '#fffaf0' }),
    drawCircle({ x: 60, y: 420, radius: 18, color: topColor }),
    drawCircle({ x: 520, y: 420, radius: 18, color: topColor }),
  ])

/** A medal with a colored box, into which the page writes the prize. */
const drawPrizeLabel = (color: string, emoji: string) =>
  createSvg(300, 80, [
    drawBox({ x: 20, y: 10, width: 280, height: 60, radius: 30, color }),
    drawEmoji(emoji, { x: 40, y: 40, size: 78 }),
  ])

/** Fills a page that can't show its content, and says why. */
const drawNotice = (emoji: string, title: string, text: string) =>
  createSvg(750, 1100, [
    fillWithGradient(750, 1100, '#dff3fb', WHITE, 'vertical'),
    drawCircle({ x: 375, y: 400, radius: 190, color: WHITE, opacity: 0.8 }),
    drawEmoji(emoji, { x: 375, y: 400, size: 230 }),
    drawText(title, { x: 375, y: 700, size: 46, color: '#2b2f33', ...HEADLINE }),
    drawText(text, { x: 375, y: 770, size: 28, color: '#666b70', ...CENTERED }),
  ])

const PROMOTION_STEPS = [
  { emoji: 'headphone', title: '每天一节小课', text: '十分钟，弄懂一个育儿问题' },
  { emoji: 'speech-balloon', title: '助教全程陪伴', text: '你的每个困惑，都有人回应' },
  { emoji: 'seedling', title: '看得见的改变', text: '二十一天，养成全家的好习惯' },
]

function drawPromotion(): string {
  const steps = PROMOTION_STEPS.flatMap(({ emoji, title, text }, index) => {
    const top = 770 + index * 220
    return [
      drawBox({ x: 50, y: top, width: 650, height: 190, radius: 28, color: WHITE }),
      drawEmoji(emoji, { x: 150, y: top + 95, size: 110 }),
      drawText(title, { x: 240, y: top + 84, size: 38, color: '#2b2f33', isBold: true }),
      drawText(text, { x: 240, y: top + 136, size: 28, color: '#666b70' }),
    ]
  })
  return createSvg(750, 1500, [
    fillWithGradient(750, 1500, '#ffe9d2', '#fffaf3', 'vertical'),
    drawText('家庭陪伴计划', { x: 375, y: 170, size: 72, color: '#8a4a1f', ...HEADLINE }),
    drawText('二十一天，有人陪你一起改变', { x: 375, y: 240, size: 32, color: BROWN, ...CENTERED }),
    drawCircle({ x: 375, y: 500, radius: 190, color: WHITE, opacity: 0.7 }),
    drawEmoji('house-with-garden', { x: 375, y: 490, size: 260 }),
    ...steps,
  ])
}

/**
 * An entry ticket with gaps for the photo, name, number, edition and QR code. `TemplateFace.vue` in the app fills them
 * in, so the positions have to match.
 */
const drawEntryTicketTemplate = () =>
  createSvg(680, 1252, [
    fillWithGradient(680, 1252, '#fff1dc', '#fffdf8', 'vertical'),
    drawBox({ x: 20, y: 20, width: 640, height: 1212, radius: 24, stroke: RED, strokeWidth: 6 }),
    drawEmoji('party-popper', { x: 340, y: 170, size: 150 }),
    drawText('VelmoraAI发布礼', { x: 340, y: 350, size: 58, color: RED, ...HEADLINE }),
    drawText('入 场 券', { x: 340, y: 430, size: 44, color: BROWN, ...HEADLINE }),
    drawCircle({ x: 340, y: 608, radius: 90, color: '#d9a961' }),
    drawText('诚邀您共同见证', { x: 340, y: 930, size: 32, color: BROWN, ...CENTERED }),
    drawBox({ x: 60, y: 1010, width: 560, height: 194, radius: 20, color: RED }),
    drawText('长按扫码免费领取入场券', { x: 256, y: 1096, size: 28, color: WHITE }),
    drawText('Velmora · 万人共创', { x: 256, y: 1146, size: 24, color: GOLD }),
  ])

const drawSampleEntryTicket = () =>
  createSvg(680, 420, [
    defineGradient('#fff1dc', '#fffdf8', 'vertical'),
    drawBox({ x: 0, y: 0, width: 680, height: 420, radius: 24, color: GRADIENT }),
    drawBox({ x: 16, y: 16, width: 648, height: 388, radius: 16, stroke: '#d9a961', strokeWidth: 4 }),
    drawText('VelmoraAI发布礼入场券', { x: 340, y: 96, size: 42, color: RED, ...HEADLINE }),
    drawCircle({ x: 340, y: 206, radius: 70, color: '#f6dfb4' }),
    drawEmoji('woman-light', { x: 340, y: 206, size: 104 }),
    drawBox({ x: 240, y: 296, width: 200, height: 48, radius: 24, color: RED }),
    drawText('您的姓名', { x: 340, y: 330, size: 26, color: WHITE, ...CENTERED }),
    drawText('样票', { x: 340, y: 380, size: 22, color: BROWN, ...CENTERED }),
  ])

const drawIconPicture = (name: string, color: string) =>
  createSvg(96, 96, [drawIcon(name, { x: 48, y: 48, size: 92, color })])

/** The drawings by the path of the file, in the form that `specialPictures` describes. */
export const campaignPictures: Record<string, () => string> = {
  // The lottery
  'campaign/lottery-head': drawLotteryHeader,
  'campaign/tasks-banner': drawTasksBanner,
  'growth/new-activity-bgimg': () =>
    createSvg(240, 60, [drawBox({ x: 0, y: 34, width: 220, height: 20, radius: 10, color: '#ffd29a' })]),
  'growth/new-activity-title': () => drawTitlePlate(360, '#ff9a56', ORANGE, '#ffe9cf'),
  'growth/new-activity-modal': () => drawLotteryTicket('#ff8a4c', ORANGE, 'wrapped-gift'),
  'growth/new-activity-arrow': () => drawIconPicture('caret-right', ORANGE),
  'growth/new-guide': () => drawNotice('mobile-phone', '请在Velmora中打开', '点击右上角，选择“在浏览器中打开”'),

  // The quiz of the lantern festival
  'campaign/quiz-head': drawQuizHeader,
  'campaign/lantern': () => drawSmallEmoji('red-paper-lantern'),
  'growth/new-modal': () => drawLotteryTicket('#cf3a30', '#a81c20', 'red-paper-lantern'),
  'growth/labels': () => drawTitlePlate(340, '#cf3a30', '#8f1419', '#f2c879'),
  'growth/title-img': () => drawTitlePlate(520, '#fff0c2', '#f5c363', '#fff6dc'),
  'growth/yxiao': () => drawIconPicture('caret-right', GOLD),
  'growth/new-rule-img': () => drawIconPicture('question', GOLD),
  'growth/new-selected': () => drawIconPicture('check-circle-fill', RED),
  'growth/new-select': () => drawIconPicture('circle', '#c9a27a'),

  // The prizes of both
  'growth/first-prizes': () => drawPrizeLabel('#ffe08a', '1st-place-medal'),
  'growth/second-prizes': () => drawPrizeLabel('#e4e9ee', '2nd-place-medal'),
  'growth/third-prizes': () => drawPrizeLabel('#f6cfae', '3rd-place-medal'),

  // The story contest
  'campaign/contest-head': drawContestHeader,
  'home/no-start': () => drawNotice('hourglass-not-done', '活动还没有开始', '好故事正在路上，过几天再来听吧'),

  // The launch event
  'campaign/ribbon': () => drawSmallEmoji('ribbon'),
  'campaign/ticket-template': drawEntryTicketTemplate,
  'campaign/ticket-sample': drawSampleEntryTicket,

  // Campaigns on web pages
  'campaign/promotion': drawPromotion,
  'campaign/join-button': drawJoinButton,

  // The check whether a product is genuine
  'study/verify-sign': () => drawIconPicture('seal-check-fill', '#2aae67'),
  'study/already-verify': () => drawIconPicture('seal-warning-fill', '#f0a020'),
}
