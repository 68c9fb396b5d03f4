/**
 * The endpoints for the entry tickets of release events. A user answers a questionnaire, and then gets one ticket with
 * their name and picture.
 */

import type { EventAnswer, LaunchEventTicket } from '@/apis/records/releaseEvent'
import { parseJson } from '../../src/utils/json'
import { defineEndpoints, throwRejection, type Call, type Complete } from '../core/endpoints'
import { findByKey } from '../core/lists'
import { getQrCodePath } from '../core/pictures/qrCode'
import { findForbiddenWords, rejectForbiddenWords } from '../database/circle/conduct'
import { EVENTS, getReleaseRegistrations, QUESTIONS, type Registration } from './releaseEvents'

/** An arbitrary number with four digits, which `ticketNoText` extends to six. */
const FIRST_TICKET_NUMBER = 1286
const MAX_NAME_LENGTH = 20

export default defineEndpoints({
  /** The user's answers and ticket, and what the page needs to ask for them. */
  getReleaseEventEntry: getOrCreateEntry,

  /** Saves the user's answers. */
  submitReleaseEventQuestionnaire(call) {
    const answers = parseAnswers(call.fields.answersJson)
    const unansweredQuestion = QUESTIONS.find(({ id, required }) => {
      const isAnswered = answers.some(({ questionId, optionIds }) => questionId === id && optionIds.length > 0)
      return required && !isAnswered
    })
    if (unansweredQuestion) throwRejection(`请完成：${unansweredQuestion.title}`)
    getOrCreateRegistration(call).answers = answers
    return getOrCreateEntry(call)
  },

  /** Creates the user's ticket. If the user already has one, it keeps its number. */
  issueReleaseEventTicket(call) {
    const registration = getOrCreateRegistration(call)
    validateAndSaveProfile(registration, call.fields)
    if (registration.ticketNo) return

    const issuedTickets = getReleaseRegistrations(call.db).filter(
      ({ eventId, ticketNo }) => eventId === registration.eventId && ticketNo,
    )
    registration.ticketNo = FIRST_TICKET_NUMBER + issuedTickets.length
  },

  /** Changes the name and the picture on the user's ticket. */
  remakeReleaseEventTicket(call) {
    const registration = getOrCreateRegistration(call)
    if (!registration.ticketNo) throwRejection('请先领取入场券')
    validateAndSaveProfile(registration, call.fields)
  },
})

/**
 * Returns the user's registration for the event, and creates it if necessary. Rejects the request if its link doesn't
 * lead to an event.
 */
function getOrCreateRegistration({ db, fields, requireUser }: Call): Registration {
  const { eventId, shareCode } = fields
  const { userId } = requireUser()
  const event = findByKey(EVENTS, eventId) ?? throwRejection('活动不存在')
  if (event.shareCode !== shareCode) throwRejection('活动链接已失效，请联系助教重新获取')

  const existingRegistration = getReleaseRegistrations(db).find(
    (registration) => registration.eventId === eventId && registration.userId === userId,
  )
  if (existingRegistration) return existingRegistration
  const newRegistration = { eventId, userId }
  getReleaseRegistrations(db).push(newRegistration)
  return newRegistration
}

/** Returns everything that the event's page shows. Also creates the user's registration if there is none. */
function getOrCreateEntry(call: Call): Complete<LaunchEventTicket> {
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
    // On the real server, this is the QR code of the teaching assistant. Here, it leads to the event.
    assistantQrCodeUrl: getQrCodePath(
      `${call.origin}/pages/home/releaseEvent/ReleaseEvent?activityId=${eventId}&shareCode=${shareCode}`,
    ),
  }
}

/** Returns an answer to each question. Options that a question doesn't have are left out. */
function parseAnswers(json: string) {
  const sentAnswers = parseJson<EventAnswer[]>(json)
  if (!Array.isArray(sentAnswers)) throwRejection('问卷内容有误')
  return QUESTIONS.map(({ id, options }) => {
    const sentOptionIds = sentAnswers.find(({ questionId }) => questionId === id)?.optionIds ?? []
    const optionIds = options.map((option) => option.id).filter((optionId) => sentOptionIds.includes(optionId))
    return { questionId: id, optionIds }
  })
}

function validateAndSaveProfile(registration: Registration, { displayName = '', avatarUrl = '' }: Call['fields']) {
  if (!registration.answers) throwRejection('请先填写问卷')
  const isNameValid = displayName && displayName.length <= MAX_NAME_LENGTH
  if (!isNameValid || !avatarUrl) throwRejection('请填写姓名并上传头像')
  if (findForbiddenWords(displayName).length) rejectForbiddenWords()
  Object.assign(registration, { displayName, avatarUrl })
}
