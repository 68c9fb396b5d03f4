/**
 * The pictures of the campaigns: a lottery, a quiz, a story contest and a promotion. Some have gaps into which a page
 * writes its texts.
 */

import { drawEmoji } from './icons'
import { drawEntryTicketTemplate, drawSampleEntryTicket } from './entryTickets'
import { createGradient, createSvg, drawBox, drawCircle, drawText, fillWithGradient, WHITE } from './svg'

/**
 * Spread into the options of `drawText` for titles. Because it centers the text, `x` has to be the
 * middle of the line, such as 375 in a picture that is 750 wide.
 */
const HEADLINE = { isBold: true, isCentered: true, letterSpacing: 4 }
const GOLD = '#ffe3a3'
/**
 * Shared by the button, the lottery's title plate and its raffle ticket, so a change here recolors
 * all three.
 */
const ORANGE = '#f0592b'
const BROWN = '#a8743a'

/**
 * What differs between the headers of the campaigns. Positions and sizes are fixed in
 * `drawHeader`, so a longer title or subtitle isn't shrunk or wrapped here.
 */
interface Header {
  /**
   * `text` colors both the title and the subtitle, so it has to stand out against the upper part
   * of the gradient, near `top`.
   */
  colors: { top: string; bottom: string; text: string }
  title: string
  subtitle: string
  /**
   * Names from the emoji set. `drawEmoji` throws an error for an unknown name, but only when the
   * picture is drawn, not when this module is loaded.
   */
  emoji: { center: string; left: string; right: string }
}

/**
 * Later parts are painted over earlier ones, so the gradient has to come first and the emoji after
 * the circles. The two circles share a center, and their white adds up to a glow: the outer ring
 * covers 14% and the inner disc about 29% (1 − 0.86 × 0.82). The side emoji are tilted by 10
 * degrees in opposite directions, away from the middle.
 */
const drawHeader = ({ colors, title, subtitle, emoji }: Header) =>
  createSvg(750, 520, [
    fillWithGradient(750, 520, colors.top, colors.bottom, 'vertical'),
    drawCircle({ x: 375, y: 400, radius: 190, color: WHITE, opacity: 0.14 }),
    drawCircle({ x: 375, y: 400, radius: 140, color: WHITE, opacity: 0.18 }),
    drawText(title, { x: 375, y: 130, size: 72, color: colors.text, ...HEADLINE }),
    drawText(subtitle, { x: 375, y: 196, size: 30, color: colors.text, isCentered: true }),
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

/**
 * The same lantern is used on both sides. The opposite tilts in `drawHeader` keep the pair from
 * looking like plain copies.
 */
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

/**
 * The texts aren't centered but start at x 44. With about one em per character, the title ends
 * near 44 + 7 × 48 = 380, just before the circle, which begins at 530 − 120 = 410. Longer texts
 * would run into the circle and the emoji.
 */
const drawTasksBanner = () =>
  createSvg(690, 300, [
    fillWithGradient(690, 300, '#ff8a4c', '#ffc06b'),
    drawCircle({ x: 530, y: 150, radius: 120, color: WHITE, opacity: 0.25 }),
    drawText('做任务，抽好礼', { x: 44, y: 140, size: 48, color: WHITE, isBold: true }),
    drawText('每天两件小事，领一张抽奖券', { x: 44, y: 196, size: 26, color: WHITE }),
    drawEmoji('wrapped-gift', { x: 530, y: 150, size: 170 }),
  ])

/**
 * The radius is half the height, which makes the ends round. The corners outside them stay
 * transparent.
 */
const drawJoinButton = () =>
  createSvg(560, 96, [
    drawBox({ x: 0, y: 0, width: 560, height: 96, radius: 48, color: ORANGE }),
    drawText('立即参加', { x: 280, y: 61, size: 36, color: WHITE, ...HEADLINE }),
  ])

/**
 * The height isn't an option, because the plate's radius and inset are made for a picture that is
 * 96 high.
 */
interface TitlePlate {
  width: number
  topColor: string
  bottomColor: string
  borderColor: string
}

/** The background of a title. */
function drawTitlePlate({ width, topColor, bottomColor, borderColor }: TitlePlate): string {
  // `color` refers to the gradient in `definition`, so both have to end up in the same SVG.
  const { definition, color } = createGradient(topColor, bottomColor, 'vertical')
  // The box is inset by 3 on each side to leave room for the border, which would otherwise be cut
  // off at the edge of the picture. With a width of 360, it reaches from 3 to 357.
  return createSvg(width, 96, [
    definition,
    drawBox({ x: 3, y: 3, width: width - 6, height: 90, radius: 45, color, borderColor, borderWidth: 5 }),
  ])
}

/**
 * The bar only fills y 34 to 54 and ends 20 before the right edge. The rest of the picture is
 * transparent.
 */
const drawHeadingUnderline = () =>
  createSvg(240, 60, [drawBox({ x: 0, y: 34, width: 220, height: 20, radius: 10, color: '#ffd29a' })])

/**
 * A ticket for the draw of a lottery or quiz. The page writes the number into the white field, above its own button.
 */
function drawRaffleTicket(topColor: string, bottomColor: string, emoji: string): string {
  const { definition, color } = createGradient(topColor, bottomColor, 'vertical')
  // The box starts at y 90, while the emoji reaches from 10 to 210, so it sticks out above the
  // ticket over a transparent strip. The circles lie on the left and right edges of the white
  // field (60 and 520) at half its height, so they have to be drawn after it to cut into it. Below
  // the field, from y 500, the ticket is empty.
  return createSvg(580, 700, [
    definition,
    drawBox({ x: 0, y: 90, width: 580, height: 610, radius: 40, color }),
    drawEmoji(emoji, { x: 290, y: 110, size: 200 }),
    drawText('恭喜获得抽奖券', { x: 290, y: 290, size: 46, color: WHITE, ...HEADLINE }),
    drawBox({ x: 60, y: 340, width: 460, height: 160, radius: 20, color: '#fffaf0' }),
    // The ticket is punched on both sides.
    drawCircle({ x: 60, y: 420, radius: 18, color: topColor }),
    drawCircle({ x: 520, y: 420, radius: 18, color: topColor }),
  ])
}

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
    drawText(text, { x: 375, y: 770, size: 28, color: '#666b70', isCentered: true }),
  ])

/**
 * The order here is the order of the cards from top to bottom. The picture's height is made for
 * three: a fourth card would reach from 1430 to 1620, but the picture ends at 1500.
 */
const PROMOTION_STEPS = [
  { emoji: 'headphone', title: '每天一节小课', text: '十分钟，弄懂一个育儿问题' },
  { emoji: 'speech-balloon', title: '助教全程陪伴', text: '你的每个困惑，都有人回应' },
  { emoji: 'seedling', title: '看得见的改变', text: '二十一天，养成全家的好习惯' },
]

function drawPromotion(): string {
  // Each step becomes four SVG parts. `flatMap` puts them into one flat list, which can be spread
  // into the parts of the picture.
  const steps = PROMOTION_STEPS.flatMap(({ emoji, title, text }, index) => {
    // The cards are 190 high, so steps of 220 leave gaps of 30. The tops are at 770, 990 and 1210.
    const top = 770 + index * 220
    // The white card comes first, because it would cover the emoji and the texts otherwise. The
    // emoji's center is at half the card's height (95), and its right edge at 205 leaves 35 before
    // the texts.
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
    drawText('二十一天，有人陪你一起改变', { x: 375, y: 240, size: 32, color: BROWN, isCentered: true }),
    drawCircle({ x: 375, y: 500, radius: 190, color: WHITE, opacity: 0.7 }),
    drawEmoji('house-with-garden', { x: 375, y: 490, size: 260 }),
    ...steps,
  ])
}

/** The keys are paths as `specialPictures` describes them. */
export const campaignPictures: Record<string, () => string> = {
  // The lottery
  'campaign/lottery-head': drawLotteryHeader,
  'campaign/tasks-banner': drawTasksBanner,
  'growth/new-activity-bgimg': drawHeadingUnderline,
  'growth/new-activity-title': () =>
    drawTitlePlate({ width: 360, topColor: '#ff9a56', bottomColor: ORANGE, borderColor: '#ffe9cf' }),
  'growth/new-activity-modal': () => drawRaffleTicket('#ff8a4c', ORANGE, 'wrapped-gift'),
  'growth/new-guide': () => drawNotice('mobile-phone', '请在Velmora中打开', '点击右上角，选择“在浏览器中打开”'),

  // The quiz of the lantern festival
  'campaign/quiz-head': drawQuizHeader,
  'growth/new-modal': () => drawRaffleTicket('#cf3a30', '#a81c20', 'red-paper-lantern'),
  'growth/labels': () =>
    drawTitlePlate({ width: 340, topColor: '#cf3a30', bottomColor: '#8f1419', borderColor: '#f2c879' }),
  'growth/title-img': () =>
    drawTitlePlate({ width: 520, topColor: '#fff0c2', bottomColor: '#f5c363', borderColor: '#fff6dc' }),

  // The prizes of both
  'growth/first-prizes': () => drawPrizeLabel('#ffe08a', '1st-place-medal'),
  'growth/second-prizes': () => drawPrizeLabel('#e4e9ee', '2nd-place-medal'),
  'growth/third-prizes': () => drawPrizeLabel('#f6cfae', '3rd-place-medal'),

  // The story contest
  'campaign/contest-head': drawContestHeader,
  'home/no-start': () => drawNotice('hourglass-not-done', '活动还没有开始', '好故事正在路上，过几天再来听吧'),

  // The launch event
  'campaign/ticket-template': drawEntryTicketTemplate,
  'campaign/ticket-sample': drawSampleEntryTicket,

  // Campaigns on web pages
  'campaign/promotion': drawPromotion,
  'campaign/join-button': drawJoinButton,
}
