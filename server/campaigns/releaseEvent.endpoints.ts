/**
 * Entry tickets for release events. A user answers a questionnaire, and then gets one ticket with their name and
 * picture.
 */

import type { EventAnswer, ReleaseEventEntry } from '@/apis/records/releaseEvent'
import { parseJson } from '../../src/utils/json'
import { defineTable } from '../core/database'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { findByKey } from '../core/lists'
import { getQrCodePath } from '../core/pictures/qrCode'
import { findForbiddenWords, rejectForbiddenWords } from '../database/circle/conduct'

interface ReleaseEvent {
  /** Part of the link to the event. It proves that the user was invited. */
  shareCode: string
  editionText: string
  ticketTemplateUrl?: string
}

const EVENTS: Record<string, ReleaseEvent> = {
  41: { shareCode: 'spring', editionText: '第一期' },
  42: { shareCode: 'autumn', editionText: '第二期', ticketTemplateUrl: '/static/campaign/ticket-template.png' },
}

const QUESTIONS = [
  {
    id: 1,
    type: 'single',
    required: true,
    title: '您的孩子多大了？',
    options: [
      { id: 10, label: '0到3岁' },
      { id: 11, label: '4到6岁' },
      { id: 12, label: '7到12岁' },
      { id: 13, label: '13岁以上' },
    ],
  },
  {
    id: 2,
    type: 'multiple',
    required: true,
    title: '您最希望得到哪些帮助？',
    options: [
      { id: 20, label: '睡眠与作息' },
      { id: 21, label: '饮食与营养' },
      { id: 22, label: '情绪与沟通' },
    ],
  },
  {
    id: 3,
    type: 'single',
    required: false,
    title: '您用过AI工具吗？',
    options: [
      { id: 30, label: '经常用' },
      { id: 31, label: '偶尔用' },
      { id: 32, label: '还没用过' },
    ],
  },
]

/** An arbitrary number with four digits, which `ticketNoText` extends to six. */
const FIRST_TICKET_NUMBER = 1286
const MAX_NAME_LENGTH = 20

/** What a user has sent for an event, and the number of their ticket. The API calls it an entry. */
interface Registration extends Pick<ReleaseEventEntry, 'displayName' | 'avatarUrl'> {
  answers?: Array<Required<EventAnswer>>
  eventId: string
  userId: number
  ticketNo?: number
}

export const getReleaseRegistrations = defineTable((): Registration[] => [])

export default defineEndpoints({
  getReleaseEventEntry: getEntryResponse,

  submitReleaseEventQuestionnaire(call) {
    const answers = parseAnswers(call.fields.answersJson)
    const unansweredQuestion = QUESTIONS.find(({ id, required }) => {
      const isAnswered = answers.some(({ questionId, optionIds }) => questionId === id && optionIds.length > 0)
      return required && !isAnswered
    })
    if (unansweredQuestion) rejectRequest(`请完成：${unansweredQuestion.title}`)
    getOrCreateRegistration(call).answers = answers
    return getEntryResponse(call)
  },

  /** If the user already has a ticket, it keeps its number. */
  issueReleaseEventTicket(call) {
    const registration = getOrCreateRegistration(call)
    saveProfile(registration, call.fields)
    const issuedTickets = getReleaseRegistrations(call.db).filter(
      ({ eventId, ticketNo }) => eventId === registration.eventId && ticketNo,
    )
    registration.ticketNo ??= FIRST_TICKET_NUMBER + issuedTickets.length
  },

  /** Changes the name and the picture on the user's ticket. */
  remakeReleaseEventTicket(call) {
    const registration = getOrCreateRegistration(call)
    if (!registration.ticketNo) rejectRequest('请先领取入场券')
    saveProfile(registration, call.fields)
  },
})

function getOrCreateRegistration({ db, fields, requireUser }: Call): Registration {
  const { eventId, shareCode } = fields
  const { userId } = requireUser()
  const event = findByKey(EVENTS, eventId) ?? rejectRequest('活动不存在')
  if (event.shareCode !== shareCode) rejectRequest('活动链接已失效，请联系助教重新获取')

  const existingRegistration = getReleaseRegistrations(db).find(
    (registration) => registration.eventId === eventId && registration.userId === userId,
  )
  if (existingRegistration) return existingRegistration
  const newRegistration = { eventId, userId }
  getReleaseRegistrations(db).push(newRegistration)
  return newRegistration
}

/** Also creates the user's registration if there is none. */
function getEntryResponse(call: Call): Complete<ReleaseEventEntry> {
  const { eventId, answers, displayName, avatarUrl, ticketNo } = getOrCreateRegistration(call)
  const { shareCode, editionText, ticketTemplateUrl } = EVENTS[eventId]
  return {
    answers,
    displayName,
    avatarUrl,
    ticketNo,
    ticketNoText: ticketNo ? String(ticketNo).padStart(6, '0') : undefined,
    editionText,
    ticketTemplateUrl,
    questions: QUESTIONS,
    ticketSampleUrl: '/static/campaign/ticket-sample.png',
    assistantQrCodeUrl: getQrCodePath(
      `${call.origin}/pages/home/releaseEvent/ReleaseEvent?activityId=${eventId}&shareCode=${shareCode}`,
    ),
  }
}

/** Returns an answer to each question. Options that a question doesn't have are left out. */
function parseAnswers(json: string) {
  const sentAnswers = parseJson<EventAnswer[]>(json)
  if (!Array.isArray(sentAnswers)) rejectRequest('问卷内容有误')
  return QUESTIONS.map(({ id, options }) => {
    const sentOptionIds = sentAnswers.find(({ questionId }) => questionId === id)?.optionIds ?? []
    const optionIds = options.map((option) => option.id).filter((optionId) => sentOptionIds.includes(optionId))
    return { questionId: id, optionIds }
  })
}

function saveProfile(registration: Registration, { displayName = '', avatarUrl = '' }: Call['fields']) {
  if (!registration.answers) rejectRequest('请先填写问卷')
  const isNameValid = displayName && displayName.length <= MAX_NAME_LENGTH
  if (!isNameValid || !avatarUrl) rejectRequest('请填写姓名并上传头像')
  if (findForbiddenWords(displayName).length) rejectForbiddenWords()
  Object.assign(registration, { displayName, avatarUrl })
}
