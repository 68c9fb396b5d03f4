/**
 * The web pages that the app shows in a frame: campaigns, and pages of the platform's website. docs/web-pages.md
 * describes the messages that they send to the app.
 *
 * The app opens the lottery and the quiz with the user's login token, so these pages call `requireUser`. It opens all
 * other pages with a web token, for which `getVisitor` finds the user.
 */

import type { CampaignTask } from '@/apis/records/campaigns'
import type { Call } from '../core/endpoints'
import { html, createMessageButton, type WebPage } from '../core/webPage'
import { readers } from '../database/circle/people'
import { canTakePart, claimDailyTicket, getCampaign, getDailyProgress, hasClosed } from './drawCampaigns'
import { OPTION_LETTERS, QUIZ_QUESTIONS } from './drawCampaignSeeds'
import { getVisitor } from './webAccess'
import { getWebCampaign } from './webCampaigns'

/** The app's `NewDaysTaskType.share`. */
const SHARE_TASK = 4

/** Despite its text, this message isn't about an error: it makes the app leave the campaign. */
const LEAVE_CAMPAIGN = { isTask: true, obj: 'error' }

/** By this title, the app recognizes that a campaign has closed. It then returns to the home tab. */
const CLOSED_CAMPAIGN_TITLE = '活动已关闭'

/** The daily tasks of a lottery. To claim the ticket, the page loads itself again with `claim=1` in its address. */
export function createLotteryPage(call: Call): WebPage {
  const { db, fields } = call
  const { userId, nickName } = call.requireUser()
  const campaign = getCampaign(db, fields.activityId, 'lottery')
  if (fields.claim) claimDailyTicket(db, campaign, userId)
  const { tasks, hasEarnedTicket, ticket } = getDailyProgress(db, campaign, userId)
  const canClaim = hasEarnedTicket && !hasClosed(db, campaign) && canTakePart(db, userId)
  const claimButton = html`<button id="claim" ${canClaim ? '' : 'disabled'}>领取抽奖券</button>`
  return {
    title: campaign.title,
    body: html`<img src="/static/campaign/tasks-banner.png" alt="" width="690" />
      ${renderGreeting(nickName, '每天完成任意两项任务，就能领取一张抽奖券。')}
      <section class="card">${tasks.map(renderTask)}</section>
      ${ticket ? html`<p class="card">今日已领取抽奖券 <b class="price">${ticket.code}</b></p>` : claimButton}`,
    script: `document.querySelector('#claim')?.addEventListener('click', () => {
      location.replace(location.href + '&claim=1')
    })`,
  }
}

function renderTask({ taskName, taskExplain, completionStatus, taskType, jumpUrl }: CampaignTask) {
  return html`<div class="row">
    <div class="grow">
      <h2>${taskName}</h2>
      <p class="note">${taskExplain}</p>
    </div>
    ${
      completionStatus
        ? html`<button disabled>已完成</button>`
        : createMessageButton('去完成', { isTask: true, obj: { taskType, jumpUrl } }, 'quiet')
    }
  </div>`
}

/** The first question of a quiz, to try it out. The answer isn't saved, and earns no ticket. */
export function createQuizPage(call: Call): WebPage {
  const { title } = getCampaign(call.db, call.fields.activityId, 'quiz')
  const { text, rightAnswer, options } = QUIZ_QUESTIONS[0]
  return {
    title,
    body: html`<img src="/static/campaign/quiz-head.png" alt="" />
      ${renderGreeting(call.requireUser().nickName, '先来一道热热身。')}
      <section class="card">
        <h2>${text}</h2>
        <div class="buttons">
          ${options.map((option, index) => html`<button class="quiet" value="${OPTION_LETTERS[index]}">${option}</button>`)}
        </div>
        <output class="price"></output>
      </section>
      ${createMessageButton('分享活动，再答一次', { isAnswerShare: true })}`,
    data: rightAnswer, // The script reads this as `app.data`.
    script: `document.querySelector('.buttons').addEventListener('click', ({ target }) => {
      if (target.value) document.querySelector('output').value = target.value === app.data ? '答对啦！' : '再想一想～'
    })`,
  }
}

/** A campaign that is neither a lottery nor a quiz. Its buttons send the messages that such a page can send. */
export function createCampaignPage(call: Call): WebPage {
  const { nickName } = getVisitor(call)
  const { title, description, pictureName } = getWebCampaign(call)
  const shareData = {
    shareTitle: `${nickName}邀请你参加${title}`,
    shareContent: description,
    shareLogo: `/static/square/${pictureName}.png`,
    sharePath: '/pages/index/Index',
  }
  return {
    title,
    body: html`<img src="/static/banner/${pictureName}.png" alt="" />
      ${renderGreeting(nickName, description)}
      <div class="buttons">
        ${createMessageButton('用我的名字邀请', { isTask: true, obj: 'setShareData', shareData }, 'quiet')}
        ${createMessageButton('分享给朋友', { isTask: true, obj: { taskType: SHARE_TASK } })}
        ${createMessageButton('退出活动', LEAVE_CAMPAIGN, 'quiet')}
      </div>`,
  }
}

export const createClosedCampaignPage = (call: Call): WebPage => ({
  title: CLOSED_CAMPAIGN_TITLE,
  body: renderGreeting(getVisitor(call).nickName, '活动已关闭，即将返回首页。'),
})

export const createLivePage = (call: Call): WebPage => ({
  title: '直播间',
  body: html`<video src="/media/rainbow-plate.webm" controls playsinline></video>
    ${renderGreeting(getVisitor(call).nickName, '今晚聊聊孩子的一日三餐。')}`,
})

/** An example of a page on the website. It has a button for each message that such pages can send. */
export function createReadersPage(call: Call): WebPage {
  const renderMessageButton = (label: string, callback: string, params?: object) =>
    createMessageButton(label, { callback, params }, 'quiet')
  const shareData = {
    shareTitle: '本周共读之星',
    shareContent: '他们每天都陪孩子读二十分钟。',
    shareLogo: '/static/square/reading-1.png',
    sharePath: '/pages/index/Index',
  }
  const readerRows = readers.slice(0, 3).map(
    ({ userId, nickName, headImgUrl }) =>
      html`<div class="row">
        <img src="${headImgUrl}" alt="" />
        <h2 class="grow">${nickName}</h2>
        ${renderMessageButton('看主页', 'handleAvatar', { id: userId })}
      </div>`,
  )
  return {
    title: '本周共读之星',
    body: html`${renderGreeting(getVisitor(call).nickName, '这几位家长，本周每天都陪孩子读了书。')}
      <section class="card">${readerRows}</section>
      <div class="buttons">
        ${renderMessageButton('显示榜单标题', 'setTitle', { title: '本周共读之星' })}
        ${renderMessageButton('设为分享内容', 'setShareData', shareData)}
        ${renderMessageButton('回到首页', 'handleLaunchIndex')}
      </div>`,
  }
}

const renderGreeting = (nickName: string, text: string) =>
  html`<section class="card">
    <h1>你好，${nickName}</h1>
    <p class="note">${text}</p>
  </section>`
