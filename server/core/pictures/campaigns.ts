import { drawEmoji, drawIcon } from './icons'
import { drawEmojiIcon } from './smallPictures'
import { createSvg, defineGradient, drawBox, drawCircle, drawText, fillWithGradient, GRADIENT, WHITE } from './svg'

/** The pictures of the campaigns. Some have gaps into which a page writes its texts. */

const CENTERED = { isCentered: true }
const HEADLINE = { isBold: true, isCentered: true, letterSpacing: 4 }
const GOLD = '#ffe3a3'

interface Header {
  colors: { from: string; to: string; text: string }
  title: string
  subtitle: string
  emoji: { center: string; left: string; right: string }
}

const drawHeader = ({ colors, title, subtitle, emoji }: Header) =>
  createSvg(750, 520, [
    fillWithGradient(750, 520, colors.from, colors.to, 'vertical'),
    drawCircle(375, 400, 190, WHITE, 0.14),
    drawCircle(375, 400, 140, WHITE, 0.18),
    drawText(title, 375, 130, 72, colors.text, HEADLINE),
    drawText(subtitle, 375, 196, 30, colors.text, CENTERED),
    drawEmoji(emoji.center, 375, 376, 220),
    drawEmoji(emoji.left, 130, 350, 130, -10),
    drawEmoji(emoji.right, 620, 350, 130, 10),
    drawEmoji('sparkles', 680, 70, 56),
    drawEmoji('sparkles', 66, 200, 44),
  ])

const drawLotteryHeader = () =>
  drawHeader({
    colors: { from: '#ff7a45', to: '#ffc98a', text: WHITE },
    title: '做任务 抽好礼',
    subtitle: '每天两件小事，全家更健康',
    emoji: { center: 'wrapped-gift', left: 'admission-tickets', right: 'trophy' },
  })

const drawQuizHeader = () =>
  drawHeader({
    colors: { from: '#7d1016', to: '#a81c20', text: GOLD },
    title: '元宵猜灯谜',
    subtitle: '赏花灯，猜灯谜，赢好礼',
    emoji: { center: 'full-moon', left: 'red-paper-lantern', right: 'red-paper-lantern' },
  })

const drawContestHeader = () =>
  drawHeader({
    colors: { from: '#109dc9', to: '#a5e0f0', text: WHITE },
    title: '我家的小故事',
    subtitle: '用耳朵，为打动你的故事投票',
    emoji: { center: 'studio-microphone', left: 'open-book', right: 'musical-notes' },
  })

const drawTasksBanner = () =>
  createSvg(690, 300, [
    fillWithGradient(690, 300, '#ff8a4c', '#ffc06b'),
    drawCircle(530, 150, 120, WHITE, 0.25),
    drawText('做任务，抽好礼', 44, 140, 48, WHITE, { isBold: true }),
    drawText('每天两件小事，领一张抽奖券', 44, 196, 26, WHITE),
    drawEmoji('wrapped-gift', 530, 150, 170),
  ])

const drawJoinButton = () =>
  createSvg(560, 96, [
    drawBox(0, 0, 560, 96, { radius: 48, color: '#f0592b' }),
    drawText('立即参加', 280, 61, 36, WHITE, HEADLINE),
  ])

/** The background of a title. */
const drawTitlePlate = (width: number, from: string, to: string, stroke: string) =>
  createSvg(width, 96, [
    defineGradient(from, to, 'vertical'),
    drawBox(3, 3, width - 6, 90, { radius: 45, color: GRADIENT, stroke, strokeWidth: 5 }),
  ])

/** A lottery ticket. The page writes the number into the white field, and shows a button below it. */
const drawLotteryTicket = (from: string, to: string, emoji: string) =>
  createSvg(580, 700, [
    defineGradient(from, to, 'vertical'),
    drawBox(0, 90, 580, 610, { radius: 40, color: GRADIENT }),
    drawEmoji(emoji, 290, 110, 200),
    drawText('恭喜获得抽奖券', 290, 290, 46, WHITE, HEADLINE),
    drawBox(60, 340, 460, 160, { radius: 20, color: '#fffaf0' }),
    drawCircle(60, 420, 18, from),
    drawCircle(520, 420, 18, from),
  ])

const drawMedal = (color: string, emoji: string) =>
  createSvg(300, 80, [drawBox(20, 10, 280, 60, { radius: 30, color }), drawEmoji(emoji, 40, 40, 78)])

/** Fills a page that can't show its content. */
const drawNotice = (emoji: string, title: string, text: string) =>
  createSvg(750, 1100, [
    fillWithGradient(750, 1100, '#dff3fb', WHITE, 'vertical'),
    drawCircle(375, 400, 190, WHITE, 0.8),
    drawEmoji(emoji, 375, 400, 230),
    drawText(title, 375, 700, 46, '#2b2f33', HEADLINE),
    drawText(text, 375, 770, 28, '#666b70', CENTERED),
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
      drawBox(50, top, 650, 190, { radius: 28, color: WHITE }),
      drawEmoji(emoji, 150, top + 95, 110),
      drawText(title, 240, top + 84, 38, '#2b2f33', { isBold: true }),
      drawText(text, 240, top + 136, 28, '#666b70'),
    ]
  })
  return createSvg(750, 1500, [
    fillWithGradient(750, 1500, '#ffe9d2', '#fffaf3', 'vertical'),
    drawText('家庭陪伴计划', 375, 170, 72, '#8a4a1f', HEADLINE),
    drawText('二十一天，有人陪你一起改变', 375, 240, 32, '#a8743a', CENTERED),
    drawCircle(375, 500, 190, WHITE, 0.7),
    drawEmoji('house-with-garden', 375, 490, 260),
    ...steps,
  ])
}

/** An entry ticket without the photo, name, number, edition and QR code, which the app adds. */
const drawTicketTemplate = () =>
  createSvg(680, 1252, [
    fillWithGradient(680, 1252, '#fff1dc', '#fffdf8', 'vertical'),
    drawBox(20, 20, 640, 1212, { radius: 24, stroke: '#b3261e', strokeWidth: 6 }),
    drawEmoji('party-popper', 340, 170, 150),
    drawText('VelmoraAI发布礼', 340, 350, 58, '#b3261e', HEADLINE),
    drawText('入 场 券', 340, 430, 44, '#a8743a', HEADLINE),
    drawCircle(340, 608, 90, '#d9a961'),
    drawText('诚邀您共同见证', 340, 930, 32, '#a8743a', CENTERED),
    drawBox(60, 1010, 560, 194, { radius: 20, color: '#b3261e' }),
    drawText('长按扫码免费领取入场券', 256, 1096, 28, WHITE),
    drawText('Velmora · 万人共创', 256, 1146, 24, GOLD),
  ])

const drawTicketSample = () =>
  createSvg(680, 420, [
    defineGradient('#fff1dc', '#fffdf8', 'vertical'),
    drawBox(0, 0, 680, 420, { radius: 24, color: GRADIENT }),
    drawBox(16, 16, 648, 388, { radius: 16, stroke: '#d9a961', strokeWidth: 4 }),
    drawText('VelmoraAI发布礼入场券', 340, 96, 42, '#b3261e', HEADLINE),
    drawCircle(340, 206, 70, '#f6dfb4'),
    drawEmoji('woman-light', 340, 206, 104),
    drawBox(240, 296, 200, 48, { radius: 24, color: '#b3261e' }),
    drawText('您的姓名', 340, 330, 26, WHITE, CENTERED),
    drawText('样票', 340, 380, 22, '#a8743a', CENTERED),
  ])

const drawSingleIcon = (name: string, color: string) => createSvg(96, 96, [drawIcon(name, 48, 48, 92, color)])

/** By folder and name. */
export const campaignPictures: Record<string, () => string> = {
  'campaign/lottery-head': drawLotteryHeader,
  'campaign/quiz-head': drawQuizHeader,
  'campaign/contest-head': drawContestHeader,
  'campaign/tasks-banner': drawTasksBanner,
  'campaign/lantern': () => drawEmojiIcon('red-paper-lantern'),
  'campaign/ribbon': () => drawEmojiIcon('ribbon'),
  'campaign/promotion': drawPromotion,
  'campaign/join-button': drawJoinButton,
  'campaign/ticket-template': drawTicketTemplate,
  'campaign/ticket-sample': drawTicketSample,

  // The lottery
  'growth/new-activity-bgimg': () => createSvg(240, 60, [drawBox(0, 34, 220, 20, { radius: 10, color: '#ffd29a' })]),
  'growth/new-activity-title': () => drawTitlePlate(360, '#ff9a56', '#f0592b', '#ffe9cf'),
  'growth/new-activity-modal': () => drawLotteryTicket('#ff8a4c', '#f0592b', 'wrapped-gift'),
  'growth/new-activity-arrow': () => drawSingleIcon('caret-right', '#f0592b'),
  'growth/new-guide': () => drawNotice('mobile-phone', '请在Velmora中打开', '点击右上角，选择“在浏览器中打开”'),

  // The quiz of the lantern festival
  'growth/new-modal': () => drawLotteryTicket('#cf3a30', '#a81c20', 'red-paper-lantern'),
  'growth/labels': () => drawTitlePlate(340, '#cf3a30', '#8f1419', '#f2c879'),
  'growth/title-img': () => drawTitlePlate(520, '#fff0c2', '#f5c363', '#fff6dc'),
  'growth/yxiao': () => drawSingleIcon('caret-right', GOLD),
  'growth/new-rule-img': () => drawSingleIcon('question', GOLD),
  'growth/new-selected': () => drawSingleIcon('check-circle-fill', '#b3261e'),
  'growth/new-select': () => drawSingleIcon('circle', '#c9a27a'),

  // The prizes of both
  'growth/first-prizes': () => drawMedal('#ffe08a', '1st-place-medal'),
  'growth/second-prizes': () => drawMedal('#e4e9ee', '2nd-place-medal'),
  'growth/third-prizes': () => drawMedal('#f6cfae', '3rd-place-medal'),

  // The story contest before its start
  'home/no-start': () => drawNotice('hourglass-not-done', '活动还没有开始', '好故事正在路上，过几天再来听吧'),

  // The check whether a product is genuine
  'study/verify-sign': () => drawSingleIcon('seal-check-fill', '#2aae67'),
  'study/already-verify': () => drawSingleIcon('seal-warning-fill', '#f0a020'),
}
