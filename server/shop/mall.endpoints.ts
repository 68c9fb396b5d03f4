/**
 * A page of the shop's website, which the app shows in a web view. It has a button for each message that the app
 * accepts from such pages. `docs/web-pages.md` describes the messages.
 */

import { defineEndpoints, type Call } from '../core/endpoints'
import { createQrCodePng } from '../core/pictures/qrCode'
import { getUsers, type User } from '../core/users'
import { html, createMessageButton, createPageHandler } from '../core/webPage'

const TITLE = '家庭好物馆'
const BANNER = '/static/banner/family-1.png'

/** After the user has shared the page, the app reports this id and the user's id, so that the user gets points. */
const PLATFORM_ID = 1

const RECOMMENDATIONS = [
  { picture: '/static/square/sleep-1.png', name: '睡前的一盏小夜灯', note: '暖光不刺眼，孩子自己就能开关。' },
  { picture: '/static/square/food-1.png', name: '会分格的餐盘', note: '一半蔬果，一份主食，一份蛋白。' },
  { picture: '/static/square/reading-1.png', name: '读不厌的晚安绘本', note: '每本五分钟，刚好够一个睡前故事。' },
]

/** Creates a message to the app, which expects the name of the message in the field `callback`. */
const createMessage = (name: string, params?: object) => ({ callback: name, params })

/** Finds the user who has opened the page. The app adds their id and phone number to the URL. */
const findVisitor = ({ db, fields }: Call) =>
  getUsers(db).find(
    ({ userId, telephone }) => String(userId) === fields.stealthUserId && telephone === fields.stealthPhone,
  )

const createShareMessage = (origin: string, visitor: User | undefined) =>
  createMessage('setShareData', {
    shareTitle: `${TITLE} · 本周精选`,
    shareContent: '老师们自己家里在用的三样小东西。',
    shareLogo: origin + BANNER,
    sharePath: `${origin}/mall`,
    userInfo: visitor && { userId: visitor.userId, platformId: PLATFORM_ID },
  })

function createSaveQrCodeMessage(origin: string) {
  const qrCode = createQrCodePng(`${origin}/mall`).toString('base64')
  return createMessage('saveImageToPhotosAlbum', { posterUrl: `data:image/png;base64,${qrCode}` })
}

const renderRecommendation = ({ picture, name, note }: (typeof RECOMMENDATIONS)[number]) => html`
  <div class="row">
    <img src="${picture}" alt="" />
    <div class="grow">
      <h2>${name}</h2>
      <p class="note">${note}</p>
    </div>
  </div>
`

export default defineEndpoints({
  '/mall': createPageHandler((call) => {
    const { origin } = call
    const visitor = findVisitor(call)
    return {
      title: TITLE,
      // As soon as the page has loaded, it sends `data` to the app, which then shows the title. In all these pages,
      // `app` is an object for the exchange of messages: see `core/webPage.ts`.
      script: 'app.send(app.data)',
      data: createMessage('setTitle', { title: TITLE }),
      body: html`
        <img src="${BANNER}" alt="" />
        <section class="card">
          <h1>${visitor ? `你好，${visitor.nickName}` : '欢迎光临'}</h1>
          ${RECOMMENDATIONS.map(renderRecommendation)}
        </section>
        <div class="card buttons">
          ${createMessageButton('本周精选', createMessage('setTitle', { title: '本周精选' }))}
          ${createMessageButton('开启分享', createShareMessage(origin, visitor))}
          ${createMessageButton('保存店铺码', createSaveQrCodeMessage(origin), 'quiet')}
          ${createMessageButton('回到首页', createMessage('handleLaunchIndex'), 'quiet')}
        </div>
      `,
    }
  }),
})
