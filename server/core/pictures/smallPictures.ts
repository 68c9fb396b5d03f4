/**
 * Draws placeholders for the small pictures on the platform's picture host, such as the icons of buttons. The name of
 * the file selects an icon or an emoji. To give another file a fitting picture, add its name to one of the lists.
 *
 * The names are in lower case, without the folder, the extension, a number at the end, and the suffix `_new`:
 * `/static/cycle/championMedal_new.png` is `champion-medal`.
 */

import { drawEmoji, drawIcon } from './icons'
import { createSvg } from './svg'

const BLUE = '#109dc9'
const GRAY = '#65788a'
const GREEN = '#2aae67'
const ORANGE = '#f0592b'
const GOLD = '#ffe3a3'

// These are maps because a path can also contain a name such as `constructor`, which every object has.

export const iconsByName = new Map(
  Object.entries({
    'agreement-choose': { icon: 'circle', color: GRAY },
    'agreement-choosed': { icon: 'check-circle-fill', color: BLUE },
    alipay: { icon: 'wallet-fill', color: '#1677ff' },
    'already-verify': { icon: 'seal-warning-fill', color: '#f0a020' },
    comment: { icon: 'chat-dots', color: GRAY },
    'link-url': { icon: 'link-simple', color: BLUE },
    locks: { icon: 'lock-simple-fill', color: GRAY },
    more: { icon: 'dots-three', color: GRAY },
    'new-activity-arrow': { icon: 'caret-right', color: ORANGE },
    'new-disclaimers': { icon: 'info', color: BLUE },
    'new-rule-img': { icon: 'question', color: GOLD },
    'new-select': { icon: 'circle', color: '#c9a27a' },
    'new-selected': { icon: 'check-circle-fill', color: '#b3261e' },
    'new-share': { icon: 'share-network', color: BLUE },
    'new-wechat': { icon: 'wechat-logo-fill', color: GREEN },
    'new-zfb': { icon: 'wallet-fill', color: '#1677ff' }, // zfb: Alipay
    selected: { icon: 'check-circle-fill', color: BLUE },
    'share-download': { icon: 'download-simple', color: BLUE },
    'share-friend': { icon: 'aperture-fill', color: GREEN },
    'share-picture': { icon: 'image', color: BLUE },
    'share-wechat': { icon: 'wechat-logo-fill', color: GREEN },
    'share-work-wx': { icon: 'buildings-fill', color: '#2f7df6' },
    'verify-sign': { icon: 'seal-check-fill', color: GREEN },
    wechat: { icon: 'wechat-logo-fill', color: GREEN },
    yxiao: { icon: 'caret-right', color: GOLD },
  }),
)

export const emojiByName = new Map(
  Object.entries({
    achievement: 'sports-medal',
    'amount-money': 'money-bag',
    archive: 'file-folder',
    article: 'newspaper',
    audio: 'headphone',
    'base-info': 'identification-card',
    'bindtel-popup': 'mobile-phone',
    block: 'shield',
    book: 'open-book',
    'business-intro': 'briefcase',
    calendar: 'spiral-calendar',
    calm: 'relieved-face',
    camp: 'camping',
    'champion-medal': '1st-place-medal',
    chat: 'speech-balloon',
    check: 'stethoscope',
    'check-diet': 'green-salad',
    'check-target': 'bullseye',
    choiceness: 'sports-medal',
    collect: 'glowing-star',
    column: 'graduation-cap',
    crown: 'crown',
    diet: 'bento-box',
    'diet-icon': 'bento-box',
    'default-img': 'shopping-bags', // Stands for a product without a picture.
    'document-icon': 'clipboard',
    doudou: 'beans',
    entrance: 'admission-tickets',
    exam: 'graduation-cap',
    'fail-exam': 'open-book',
    'fan-manage': 'handshake',
    'fans-check': 'heart-hands',
    'file-img': 'memo',
    'file-manage': 'card-index-dividers',
    film: 'clapper-board',
    first: '1st-place-medal',
    'friend-check': 'handshake',
    gift: 'wrapped-gift',
    goal: 'bullseye',
    good: 'sports-medal',
    grow: 'seedling',
    growing: 'seedling',
    health: 'stethoscope',
    homework: 'memo',
    'icon-wall-fame': 'trophy',
    idea: 'light-bulb',
    'info-top-icon': 'clipboard',
    'interact-heart': 'heart-hands',
    'invite-apply': 'love-letter',
    'invite-check': 'love-letter',
    'invite-self-checklist': 'card-index-dividers',
    lantern: 'red-paper-lantern',
    live: 'video-camera',
    love: 'heart-hands',
    man: 'man-light',
    management: 'memo',
    medal: 'sports-medal',
    music: 'musical-notes',
    'my-check': 'clipboard',
    'my-icon-setting': 'gear',
    'new-invite-check': 'love-letter',
    'new-kuai': 'credit-card', // kuai: quick payment, which is by bank card
    'new-teacher-popup': 'teacher-light',
    'pass-exam': 'trophy',
    'practice-test': 'stopwatch',
    prize: 'trophy',
    purchase: 'shopping-bags',
    'question-bank': 'card-index-dividers',
    'record-data': 'bar-chart',
    ribbon: 'ribbon',
    'runner-up-medal': '2nd-place-medal',
    second: '2nd-place-medal',
    'self-table': 'spiral-calendar',
    'share-manage': 'megaphone',
    shield: 'shield',
    shielding: 'shield',
    shop: 'shopping-bags',
    statistic: 'bar-chart',
    stick: 'pushpin',
    'student-list-icon': 'clipboard',
    study: 'graduation-cap',
    successed: 'check-mark-button',
    target: 'bullseye',
    'target-click': 'pencil',
    teacher: 'teacher-light',
    team: 'busts-in-silhouette',
    third: '3rd-place-medal',
    'third-place-medal': '3rd-place-medal',
    ticket: 'ticket',
    trophy: 'trophy',
    'upgrade-img': 'rocket',
    video: 'clapper-board',
    'video-lose': 'clapper-board',
    volunteer: 'heart-hands',
    'volunteer-invite': 'love-letter',
    'volunteer-number': 'heart-hands',
    water: 'droplet',
    woman: 'woman-light',
  }),
)

/** The width and height of each picture. */
const SIZE = 96
const CENTER = { x: SIZE / 2, y: SIZE / 2 }

/** A ring with a rotating arc. */
const SPINNER = `<circle cx="48" cy="48" r="30" fill="none" stroke="#dcebf2" stroke-width="8"/>
<path d="M48 18a30 30 0 0 1 30 30" fill="none" stroke="${BLUE}" stroke-width="8" stroke-linecap="round">
  <animateTransform attributeName="transform" type="rotate" from="0 48 48" to="360 48 48" dur="1s" repeatCount="indefinite"/>
</path>`

/** Returns `undefined` if the name is in none of the lists. */
export function drawSmallPicture(name: string): string | undefined {
  if (name === 'loading') return createSvg(SIZE, SIZE, [SPINNER])
  const icon = iconsByName.get(name)
  if (icon) return createSvg(SIZE, SIZE, [drawIcon(icon.icon, { ...CENTER, size: 84, color: icon.color })])
  const emoji = emojiByName.get(name)
  if (emoji) return createSvg(SIZE, SIZE, [drawEmoji(emoji, { ...CENTER, size: 84 })])
  return undefined
}
