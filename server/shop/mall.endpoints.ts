import { defineEndpoints } from '../core/endpoints'
import { users } from '../core/users'
import { html, sendButton, webPage } from '../core/webPage'
import { createQrCodePng } from '../core/pictures/qrCode'

/** A page that stands for the shop's web site. Its buttons send all messages that the app understands. */

const TITLE = '家庭好物馆'
const PICTURE = '/static/banner/family-1.png'
const PLATFORM_ID = 1

const recommendations = [
  { topic: 'sleep', name: '睡前的一盏小夜灯', note: '暖光不刺眼，孩子自己就能开关。' },
  { topic: 'food', name: '会分格的餐盘', note: '一半蔬果，一份主食，一份蛋白。' },
  { topic: 'reading', name: '读不厌的晚安绘本', note: '每本五分钟，刚好够一个睡前故事。' },
]

const createMessage = (callback: string, params?: object) => ({ callback, params })

export default defineEndpoints({
  '/mall': webPage(({ db, fields, origin }) => {
    const visitor = users(db).all.find(
      ({ userId, telephone }) => String(userId) === fields.stealthUserId && telephone === fields.stealthPhone,
    )
    const link = `${origin}/mall`
    const shareData = {
      shareTitle: `${TITLE} · 本周精选`,
      shareContent: '老师们自己家里在用的三样小东西。',
      shareLogo: origin + PICTURE,
      sharePath: link,
      userInfo: visitor && { userId: visitor.userId, platformId: PLATFORM_ID },
    }
    const posterUrl = `data:image/png;base64,${createQrCodePng(link).toString('base64')}`
    return {
      title: TITLE,
      data: createMessage('setTitle', { title: TITLE }),
      script: 'app.send(app.data)',
      body: html`
        <img src="${PICTURE}" alt="" />
        <section class="card">
          <h1>${visitor ? `你好，${visitor.nickName}` : '欢迎光临'}</h1>
          ${recommendations.map(
            ({ topic, name, note }) => html`
              <div class="row">
                <img src="/static/square/${topic}-1.png" alt="" />
                <div class="grow">
                  <h2>${name}</h2>
                  <p class="note">${note}</p>
                </div>
              </div>
            `,
          )}
        </section>
        <div class="card buttons">
          ${[
            sendButton('本周精选', createMessage('setTitle', { title: '本周精选' })),
            sendButton('开启分享', createMessage('setShareData', shareData)),
            sendButton('保存店铺码', createMessage('saveImageToPhotosAlbum', { posterUrl }), 'quiet'),
            sendButton('回到首页', createMessage('handleLaunchIndex'), 'quiet'),
          ]}
        </div>
      `,
    }
  }),
})
