import { randomUUID } from 'node:crypto'
import { readers } from '../world/circle/people'
import { family, lookUp, refuse, type Call } from '../core/family'
import { memberById } from '../core/members'
import { html, openApp, sendButton, webPage, type WebPage } from '../core/webPage'
import { slice } from '../core/world'
import { campaignOf, claimDaysTicket, dayOf, isOver, mayTakePart } from './campaigns'
import { RIDDLES } from './seeds'

/** The campaigns' web app and the pages of the web site that the app wraps, with the tokens that open them. */

const webTokens = slice(() => new Map<string, number>())

function exchange({ world, me }: Call) {
  const token = randomUUID()
  webTokens(world).set(token, me().userId)
  return { token }
}

const visitor = ({ world, fields }: Call) =>
  memberById(world, webTokens(world).get(fields.token)) ?? refuse(403, '登录已过期，请重新进入')

const ACTIVITIES: Record<string, [name: string, words: string, picture: string, type?: number]> = {
  1: ['新的一天，从小任务开始', '每天完成两项小任务，领抽奖券赢好礼。', 'nature-1'],
  11: ['元宵猜灯谜', '答对健康小灯谜，还有小礼物等着你。', 'music-1'],
  21: ['亲子共读月', '每天二十分钟，和孩子读完一本书。', 'reading-1'],
  22: ['周末去户外', '这个周末，把两小时留给阳光。', 'sport-1', 2],
  23: ['夏日喝水挑战', '这个活动已经结束，下次再见。', 'water-1'],
}
const activityOf = ({ fields }: Call) => lookUp(ACTIVITIES, fields.activityId) ?? refuse(1, '活动不存在')

const PROMOTIONS: Record<string, { promotionName: string; shareEnabled: number }> = {
  1: { promotionName: '家庭陪伴计划', shareEnabled: 1 },
  2: { promotionName: '陪伴计划内部预览', shareEnabled: 0 },
}

const greeting = (name: string, words: string) =>
  html`<section class="card">
    <h1>你好，${name}</h1>
    <p class="note">${words}</p>
  </section>`

function tasksPage(call: Call): WebPage {
  const { world, fields } = call
  const { userId, nickName } = call.me()
  const campaign = campaignOf(world, fields.activityId, 'lottery')
  if (fields.claim) claimDaysTicket(world, campaign, userId)
  const { tasks, earned, ticket } = dayOf(world, campaign, userId)
  const mayClaim = earned && !isOver(world, campaign) && mayTakePart(world, userId)
  const rows = tasks.map(
    ({ taskName, taskExplain, completionStatus, taskType, jumpUrl }) =>
      html`<div class="row">
        <div class="grow">
          <h2>${taskName}</h2>
          <p class="note">${taskExplain}</p>
        </div>
        ${completionStatus ? html`<button disabled>已完成</button>` : sendButton('去完成', { isTask: true, obj: { taskType, jumpUrl } }, 'quiet')}
      </div>`,
  )
  const claim = ticket
    ? html`<p class="card">今日已领取抽奖券 <b class="price">${ticket.code}</b></p>`
    : html`<button id="claim" ${!mayClaim && 'disabled'}>领取抽奖券</button>`
  return {
    title: campaign.title,
    body: html`<img src="/static/campaign/tasks-banner.png" alt="" width="690" />
      ${greeting(nickName, '每天完成任意两项任务，就能领取一张抽奖券。')}
      <section class="card">${rows}</section>
      ${claim}`,
    script: `document.querySelector('#claim')?.addEventListener('click', () => location.replace(location.href + '&claim=1'))`,
  }
}

function quizPage(call: Call): WebPage {
  const { title } = campaignOf(call.world, call.fields.activityId, 'quiz')
  const [question, right, ...options] = RIDDLES[0]
  return {
    title,
    body: html`<img src="/static/campaign/quiz-head.png" alt="" />
      ${greeting(call.me().nickName, '先来一道热热身。')}
      <section class="card">
        <h2>${question}</h2>
        <div class="buttons">
          ${options.map((option, i) => html`<button class="quiet" value="${'ABCD'[i]}">${option}</button>`)}
        </div>
        <output class="price"></output>
      </section>
      ${sendButton('分享活动，再答一次', { isAnswerShare: true })}`,
    data: right,
    script: `document.querySelector('.buttons').addEventListener('click', ({ target }) => {
      if (target.value) document.querySelector('output').value = target.value === app.data ? '答对啦！' : '再想一想～'
    })`,
  }
}

function plainPage(call: Call): WebPage {
  const { nickName } = visitor(call)
  const [title, words, picture] = activityOf(call)
  const shareData = {
    shareTitle: `${nickName}邀请你参加${title}`,
    shareContent: words,
    shareLogo: `/static/square/${picture}.png`,
    sharePath: '/pages/index/Index',
  }
  return {
    title,
    body: html`<img src="/static/banner/${picture}.png" alt="" />
      ${greeting(nickName, words)}
      <div class="buttons">
        ${sendButton('用我的名字邀请', { isTask: true, obj: 'setShareData', shareData }, 'quiet')}
        ${sendButton('分享给朋友', { isTask: true, obj: { taskType: 4 } })}
        ${sendButton('退出活动', { isTask: true, obj: 'error' }, 'quiet')}
      </div>`,
  }
}

function readersPage(call: Call): WebPage {
  const ask = (label: string, callback: string, params?: object) => sendButton(label, { callback, params }, 'quiet')
  const rows = readers.slice(0, 3).map(
    ({ userId, nickName, headImgUrl }) =>
      html`<div class="row">
        <img src="${headImgUrl}" alt="" />
        <h2 class="grow">${nickName}</h2>
        ${ask('看主页', 'handleAvatar', { id: userId })}
      </div>`,
  )
  const shareData = {
    shareTitle: '本周共读之星',
    shareContent: '他们每天都陪孩子读二十分钟。',
    shareLogo: '/static/square/reading-1.png',
    sharePath: '/pages/index/Index',
  }
  return {
    title: '本周共读之星',
    body: html`${greeting(visitor(call).nickName, '这几位家长，本周每天都陪孩子读了书。')}
      <section class="card">${rows}</section>
      <div class="buttons">
        ${ask('显示榜单标题', 'setTitle', { title: '本周共读之星' })} ${ask('设为分享内容', 'setShareData', shareData)}
        ${ask('回到首页', 'handleLaunchIndex')}
      </div>`,
  }
}

const livePage = webPage((call) => ({
  title: '直播间',
  body: html`<video src="/media/rainbow-plate.webm" controls playsinline></video>
    ${greeting(visitor(call).nickName, '今晚聊聊孩子的一日三餐。')}`,
}))

export default family({
  exchangeToken: exchange,
  exchangeH5Token: exchange,

  getSelectionActivityShare: (call) => {
    const [shareName, shareContent, picture, type = 1] = activityOf(call)
    return {
      shareName,
      shareContent,
      type,
      shareImg: `/static/square/${picture}.png`,
      toShareImg: `/static/tall/${picture}.png`,
      toShareBut: '/static/campaign/join-button.png',
    }
  },

  getAccompanyPromotionDetail: ({ fields }) => {
    const found = lookUp(PROMOTIONS, fields.id)
    if (!found) return null
    return {
      ...found,
      longImageUrl: '/static/campaign/promotion.png',
      shareTitle: found.promotionName,
      shareContent: '二十一天，有人陪你一起改变。',
      shareImageUrl: '/static/square/family-1.png',
    }
  },

  '/campaign/pages/home/newDayActivity/NewDayActivity': webPage(tasksPage),
  '/campaign/pages/grow/lanternFestival/LanternFestival': webPage(quizPage),
  '/campaign/pages/closed/Closed': webPage((call) => ({
    title: '活动已关闭',
    body: greeting(visitor(call).nickName, '活动已关闭，即将返回首页。'),
  })),
  '/campaign/*': webPage(plainPage),
  '/pages/home/outdoors/Outdoors': webPage(plainPage),
  // Shared links name the same page; only the app's own frame says `isApp`.
  '/pages/home/live/Live': {
    raw: (request, call, signed) => (call.fields.isApp ? livePage.raw(request, call, signed) : openApp()),
  },
  '/site/readers': webPage(readersPage),
})
