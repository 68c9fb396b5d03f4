/**
 * Draws placeholders for the small pictures on the platform's picture host, such as the icons of buttons. The first rule
 * that matches the name of a file decides what the picture shows, and the rules for icons come before those for emoji.
 *
 * Most patterns also match inside of longer words: `hot` would match `photo`, for example. They only have to suit the
 * names that the app and the seed data use, so look at the picture when you add a name. Some names contain typos
 * (`colse`) or Chinese words in Latin letters (`guanbi` is "close").
 */

import { drawEmoji, drawIcon } from './icons'
import { createSvg } from './svg'

const BRAND_COLOR = '#109dc9'
const GRAY = '#65788a'

export const iconRules: [pattern: RegExp, icon: string, color?: string][] = [
  [/close|colse|guanbi|cancel|search-delete|dislodge/, 'x'],
  [/search|seach/, 'magnifying-glass'],
  [/nochoose|unselected|agreement-choose$/, 'circle'],
  [/choosed|selected|pitchon|select$|selectbold/, 'check-circle-fill', BRAND_COLOR], // pitchon: selected
  [/pause|suspend/, 'pause-circle-fill', BRAND_COLOR],
  [/play/, 'play-circle-fill', BRAND_COLOR],
  [/global-pre$/, 'skip-back-fill'],
  [/global-next$/, 'skip-forward-fill'],
  [/order-(asc|dis|desc)|sort|reverse/, 'sort-ascending'],
  [/totop|return-top|scroll-position/, 'arrow-circle-up', BRAND_COLOR],
  [/top-right/, 'arrow-bend-right-up', '#ffffff'],
  [/arrow-?left|^back$|-left$/, 'caret-left'],
  [/arrow-?top|shouqi/, 'caret-up'], // shouqi: collapse
  [/xiala|down$|bottom|unfold|pulldown/, 'caret-down'], // xiala: drop-down
  [/arrow|entrance|-right$/, 'caret-right'],
  [/(^|-)lock/, 'lock-simple-fill'],
  [/download/, 'download-simple', BRAND_COLOR],
  [/share-picture/, 'image', BRAND_COLOR],
  [/share-friend/, 'aperture-fill', '#2aae67'],
  [/work-wx/, 'buildings-fill', '#2f7df6'],
  [/wechat|^wx/, 'wechat-logo-fill', '#2aae67'],
  [/share/, 'share-network', BRAND_COLOR],
  [/^more/, 'dots-three'],
  [/(^|-)edit/, 'pencil-simple'],
  [/link/, 'link-simple', BRAND_COLOR],
  [/alipay|zfb/, 'wallet-fill', '#1677ff'], // zfb: Alipay
  [/copy/, 'copy-simple'],
  [/delete/, 'trash'],
  [/comment/, 'chat-dots'],
  [/praised|zaned|likes-s/, 'thumbs-up-fill', BRAND_COLOR], // zan: like
  [/praise|zan$|likes/, 'thumbs-up'],
  [/collected|food-collecting/, 'star-fill', '#f5b301'],
  [/collect/, 'star'],
  [/date$/, 'calendar-blank'],
  [/time$/, 'clock'],
  [/^see$|read-counts/, 'eye'],
  [/add(?!ress)/, 'plus-circle-fill', BRAND_COLOR],
  [/barcode/, 'barcode'],
  [/list(?!en)/, 'list-bullets'],
  [/line$/, 'minus', '#d5dee5'],
  [/tips?$|attention|warning|hint|explain|disclaimers|questionnav/, 'info', BRAND_COLOR],
]

/** For names without an icon. */
export const emojiRules: [pattern: RegExp, emoji: string][] = [
  [/wallet|account|purse/, 'purse'],
  [/vip|crown/, 'crown'],
  [/fire|\bhot\b/, 'fire'],
  [/stick/, 'pushpin'],
  [/upgrade/, 'rocket'],
  [/first|champion/, '1st-place-medal'],
  [/second|runner-up/, '2nd-place-medal'],
  [/third/, '3rd-place-medal'],
  [/prize|trophy|fame|champ/, 'trophy'],
  [/achievement|medal|good(?!s)|choiceness/, 'sports-medal'],
  [/ticket|coupon/, 'ticket'],
  [/id-card/, 'identification-card'],
  [/card|kuai/, 'credit-card'], // kuai: quick payment, which is by bank card
  [/coin|doudou|points|bean/, 'coin'], // doudou: beans
  [/ticheng|money|withdraw|cash|commission|pay$/, 'money-bag'], // ticheng: commission
  [/cart/, 'shopping-cart'],
  [/order|receipt|clues/, 'receipt'],
  [/shop|purchase|goods|mall/, 'shopping-bags'],
  [/address|location|map/, 'round-pushpin'],
  [/package|express/, 'package'],
  [/truck|delivery/, 'delivery-truck'],
  [/gift|zeng|welfare/, 'wrapped-gift'], // zeng: give
  [/refund|delay/, 'hourglass-not-done'],
  [/success|pass|right|used|verify|sign-?in|clock-?in/, 'check-mark-button'],
  [/fail|error|wrong/, 'cross-mark'],
  [/audio|listen|headphone/, 'headphone'],
  [/live|broadcast/, 'video-camera'],
  [/video|film/, 'clapper-board'],
  [/music/, 'musical-notes'],
  [/camp|training/, 'camping'],
  [/news|article/, 'newspaper'],
  [/exam|paper|practice|assignment|work/, 'memo'],
  [/question|bank/, 'card-index-dividers'],
  [/route|path/, 'world-map'],
  [/retry|again/, 'repeat-button'],
  [/check|health|inspect|disease/, 'stethoscope'],
  [/target|goal/, 'bullseye'],
  [/diet|meal|food|recipe/, 'bento-box'],
  [/water/, 'droplet'],
  [/rank|record|index|data|statistic/, 'bar-chart'],
  [/grow/, 'seedling'],
  [/habit|calendar|activity|event|table/, 'spiral-calendar'],
  [/diploma|graduat|learned|study|course|column/, 'graduation-cap'],
  [/certificate|license/, 'rosette'],
  [/book|read|document|guide|rule/, 'open-book'],
  [/volunteer|love|heart|follow|attent/, 'heart-hands'],
  [/team|circle|friend|fans?(-|$)|group|invite|recommend|management/, 'busts-in-silhouette'],
  [/woman|mother/, 'woman-light'],
  [/man$|father/, 'man-light'],
  [/teacher|coach|expert/, 'teacher-light'],
  [/person|people|mine|self|profile|user|student|learner/, 'bust-in-silhouette'],
  [/kefu|service|help|consult|message|chat/, 'speech-balloon'], // kefu: customer service
  [/tel|phone/, 'mobile-phone'],
  [/photo|picture|image|camera/, 'camera'],
  [/set(ting)?s?$/, 'gear'],
  [/bell|notice|remind/, 'bell'],
  [/safe|shield|block|insurance/, 'shield'],
  [/home|house|accommodation/, 'house-with-garden'],
  [/file|folder|archive/, 'file-folder'],
  [/label|tag/, 'label'],
  [/idea|tip/, 'light-bulb'],
  [/calm|mood/, 'relieved-face'],
]

/** The width and height of each picture, and the coordinates of its center. */
const SIZE = 96
const CENTER = { x: SIZE / 2, y: SIZE / 2 }

/** A circle with a rotating arc, for files such as `loading.gif`. */
const SPINNER = `<circle cx="48" cy="48" r="30" fill="none" stroke="#dcebf2" stroke-width="8"/>
<path d="M48 18a30 30 0 0 1 30 30" fill="none" stroke="${BRAND_COLOR}" stroke-width="8" stroke-linecap="round">
  <animateTransform attributeName="transform" type="rotate" from="0 48 48" to="360 48 48" dur="1s" repeatCount="indefinite"/>
</path>`

/** Draws the icon or emoji for the name of a file. Returns `undefined` if no rule matches. */
export function drawSmallPicture(name: string): string | undefined {
  if (name.includes('loading')) return createSvg(SIZE, SIZE, [SPINNER])
  const iconRule = iconRules.find(([pattern]) => pattern.test(name))
  if (iconRule) {
    const [, icon, color = GRAY] = iconRule
    return createSvg(SIZE, SIZE, [drawIcon(icon, { ...CENTER, size: 80, color })])
  }
  const emoji = findEmoji(name)
  return emoji ? drawSmallEmoji(emoji) : undefined
}

/** For pictures that are assigned to an emoji directly, and not by the rules. */
export const drawSmallEmoji = (emoji: string) => createSvg(SIZE, SIZE, [drawEmoji(emoji, { ...CENTER, size: 84 })])

/** Returns the emoji for the name of a file, even if there is also an icon for it. Empty states only show emoji. */
export const findEmoji = (name: string) => emojiRules.find(([pattern]) => pattern.test(name))?.[1]
