import { randomUUID } from 'node:crypto'
import { readers } from '../database/circle/people'
import { defineEndpoints, rejectRequest, rejectWithCode, type Call } from '../core/endpoints'
import { findByKey } from '../core/lists'
import { findUser } from '../core/users'
import { html, redirectToApp, createSendButton, createPageHandler, type WebPage } from '../core/webPage'
import { defineTable } from '../core/database'
import { canTakePart, claimDailyTicket, findCampaign, getDailyProgress, hasClosed } from './campaigns'
import { RIDDLES } from './seeds'

/** The web pages that the app shows in a frame: campaigns, and pages of the platform's website. The app opens them with a token. */

const webTokens = defineTable(() => new Map<string, number>())

function createWebToken({ db, requireUser }: Call) {
  const token = randomUUID()
  webTokens(db).set(token, requireUser().userId)
  return { token }
}

/** The user for whom the app has opened the page. */
const findVisitor = ({ db, fields }: Call) =>
  findUser(db, webTokens(db).get(fields.token)) ?? rejectWithCode(403, '登录已过期，请重新进入')

const ACTIVITIES: Record<string, [title: string, description: string, picture: string, type?: number]> = {
  1: ['新的一天，从小任务开始', '每天完成两项小任务，领抽奖券赢好礼。', 'nature-1'],
  11: ['元宵猜灯谜', '答对健康小灯谜，还有小礼物等着你。', 'music-1'],
  21: ['亲子共读月', '每天二十分钟，和孩子读完一本书。', 'reading-1'],
  22: ['周末去户外', '这个周末，把两小时留给阳光。', 'sport-1', 2],
  23: ['夏日喝水挑战', '这个活动已经结束，下次再见。', 'water-1'],
}
const findActivity = ({ fields }: Call) => findByKey(ACTIVITIES, fields.activityId) ?? rejectRequest('活动不存在')

const PROMOTIONS: Record<string, { promotionName: string; shareEnabled: number }> = {
  1: { promotionName: '家庭陪伴计划', shareEnabled: 1 },
  2: { promotionName: '陪伴计划内部预览', shareEnabled: 0 },
}

const renderGreeting = (nickName: string, text: string) =>
  html`<section class="card">
    <h1>你好，${nickName}</h1>
    <p class="note">${text}</p>
  </section>`

function createTasksPage(call: Call): WebPage {
  const { db, fields } = call
  const { userId, nickName } = call.requireUser()
  const campaign = findCampaign(db, fields.activityId, 'lottery')
  if (fields.claim) claimDailyTicket(db, campaign, userId)
  const { tasks, hasEarnedTicket, ticket } = getDailyProgress(db, campaign, userId)
  const canClaim = hasEarnedTicket && !hasClosed(db, campaign) && canTakePart(db, userId)
  const rows = tasks.map(
    ({ taskName, taskExplain, completionStatus, taskType, jumpUrl }) =>
      html`<div class="row">
        <div class="grow">
          <h2>${taskName}</h2>
          <p class="note">${taskExplain}</p>
        </div>
        ${completionStatus ? html`<button disabled>已完成</button>` : createSendButton('去完成', { isTask: true, obj: { taskType, jumpUrl } }, 'quiet')}
      </div>`,
  )
  const ticketOrButton = ticket
    ? html`<p class="card">今日已领取抽奖券 <b class="price">${ticket.code}</b></p>`
    : html`<button id="claim" ${!canClaim && 'disabled'}>领取抽奖券</button>`
  return {
    title: campaign.title,
    body: html`<img src="/static/campaign/tasks-banner.png" alt="" width="690" />
      ${renderGreeting(nickName, '每天完成任意两项任务，就能领取一张抽奖券。')}
      <section class="card">${rows}</section>
      ${ticketOrButton}`,
    script: `document.querySelector('#claim')?.addEventListener('click', () => location.replace(location.href + '&claim=1'))`,
  }
}

function createQuizPage(call: Call): WebPage {
  const { title } = findCampaign(call.db, call.fields.activityId, 'quiz')
  const [question, rightAnswer, ...options] = RIDDLES[0]
  return {
    title,
    body: html`<img src="/static/campaign/quiz-head.png" alt="" />
      ${renderGreeting(call.requireUser().nickName, '先来一道热热身。')}
      <section class="card">
        <h2>${question}</h2>
        <div class="buttons">
          ${options.map((option, i) => html`<button class="quiet" value="${'ABCD'[i]}">${option}</button>`)}
        </div>
        <output class="price"></output>
      </section>
      ${createSendButton('分享活动，再答一次', { isAnswerShare: true })}`,
    data: rightAnswer,
    script: `document.querySelector('.buttons').addEventListener('click', ({ target }) => {
      if (target.value) document.querySelector('output').value = target.value === app.data ? '答对啦！' : '再想一想～'
    })`,
  }
}

function createActivityPage(call: Call): WebPage {
  const { nickName } = findVisitor(call)
  const [title, description, picture] = findActivity(call)
  const shareData = {
    shareTitle: `${nickName}邀请你参加${title}`,
    shareContent: description,
    shareLogo: `/static/square/${picture}.png`,
    sharePath: '/pages/index/Index',
  }
  return {
    title,
    body: html`<img src="/static/banner/${picture}.png" alt="" />
      ${renderGreeting(nickName, description)}
      <div class="buttons">
        ${createSendButton('用我的名字邀请', { isTask: true, obj: 'setShareData', shareData }, 'quiet')}
        ${createSendButton('分享给朋友', { isTask: true, obj: { taskType: 4 } })}
        ${createSendButton('退出活动', { isTask: true, obj: 'error' }, 'quiet')}
      </div>`,
  }
}

function createReadersPage(call: Call): WebPage {
  const createButton = (label: string, callback: string, params?: object) =>
    createSendButton(label, { callback, params }, 'quiet')
  const rows = readers.slice(0, 3).map(
    ({ userId, nickName, headImgUrl }) =>
      html`<div class="row">
        <img src="${headImgUrl}" alt="" />
        <h2 class="grow">${nickName}</h2>
        ${createButton('看主页', 'handleAvatar', { id: userId })}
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
    body: html`${renderGreeting(findVisitor(call).nickName, '这几位家长，本周每天都陪孩子读了书。')}
      <section class="card">${rows}</section>
      <div class="buttons">
        ${createButton('显示榜单标题', 'setTitle', { title: '本周共读之星' })}
        ${createButton('设为分享内容', 'setShareData', shareData)} ${createButton('回到首页', 'handleLaunchIndex')}
      </div>`,
  }
}

const livePage = createPageHandler((call) => ({
  title: '直播间',
  body: html`<video src="/media/rainbow-plate.webm" controls playsinline></video>
    ${renderGreeting(findVisitor(call).nickName, '今晚聊聊孩子的一日三餐。')}`,
}))

export default defineEndpoints({
  exchangeToken: createWebToken,
  exchangeH5Token: createWebToken,

  getSelectionActivityShare: (call) => {
    const [shareName, shareContent, picture, type = 1] = findActivity(call)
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
    const promotion = findByKey(PROMOTIONS, fields.id)
    if (!promotion) return null
    return {
      ...promotion,
      longImageUrl: '/static/campaign/promotion.png',
      shareTitle: promotion.promotionName,
      shareContent: '二十一天，有人陪你一起改变。',
      shareImageUrl: '/static/square/family-1.png',
    }
  },

  '/campaign/pages/home/newDayActivity/NewDayActivity': createPageHandler(createTasksPage),
  '/campaign/pages/grow/lanternFestival/LanternFestival': createPageHandler(createQuizPage),
  '/campaign/pages/closed/Closed': createPageHandler((call) => ({
    title: '活动已关闭',
    body: renderGreeting(findVisitor(call).nickName, '活动已关闭，即将返回首页。'),
  })),
  '/campaign/*': createPageHandler(createActivityPage),
  '/pages/home/outdoors/Outdoors': createPageHandler(createActivityPage),
  // Links that users have shared lead to the same page, but without `isApp`. They open the app.
  '/pages/home/live/Live': {
    raw: (request, call, authenticate) =>
      call.fields.isApp ? livePage.raw(request, call, authenticate) : redirectToApp(),
  },
  '/site/readers': createPageHandler(createReadersPage),
})
