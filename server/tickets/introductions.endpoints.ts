import { INTRO_STATUS, type ClassIntro } from '../../src/apis/records/tickets'
import { defineEndpoints, type Call, type Complete } from '../core/endpoints'
import type { Activity } from '../database/practice/activities'
import { getActivity, getStrategy } from '../database/tickets/offers'
import { findUserAssistant, getActivityStatus, getPresaleStatus } from './introStatus'

/**
 * The introductions of practical classes (实战班), from which users sign up. There is one for each date of a class, and
 * one for users who want to pay before the next date is fixed.
 */

/** Each kind of introduction sets only some of these fields. */
const NO_CONTENT = {
  presellImg: undefined,
  activityTitle: undefined,
  activityImg: undefined,
  videoUrl: undefined,
  videoImgUrl: undefined,
  bannerImg: undefined,
  bannerUrl: undefined,
}

export default defineEndpoints({
  actualCombatClassPresellIntroducePage(call) {
    const { id } = getStrategy(call.fields.strategyId)
    const type = getPresaleStatus(call, id, Number(call.fields.type))
    return { ...NO_CONTENT, ...getAssistantFields(call), type, presellImg: getPosterUrl(id) }
  },

  actualCombatClassOfflineActivityIntroducePage: (call) => ({
    ...getActivityIntro(call),
    videoUrl: `${call.origin}/media/rainbow-plate.webm`,
    videoImgUrl: '/static/cover/talk-2.png',
  }),

  actualCombatClassOnlineActivityIntroducePage: (call) => ({
    ...getActivityIntro(call),
    bannerImg: '/static/banner/family-1.png',
    bannerUrl: '/pages/home/wxLive/WxLive?id=1',
  }),
})

function getActivityIntro(call: Call): Complete<ClassIntro> {
  const activity = getActivity(call.db, call.fields.activityId)
  const status = getActivityStatus(call, activity)
  const needsInvitation = status === INTRO_STATUS.BUY_TICKET && !findUserAssistant(call, activity)
  return {
    ...NO_CONTENT,
    ...getAssistantFields(call, activity),
    type: needsInvitation ? INTRO_STATUS.NO_ASSISTANT : status,
    activityTitle: activity.name,
    activityImg: getPosterUrl(activity.strategyId),
  }
}

function getAssistantFields(call: Call, activity?: Activity) {
  const assistant = findUserAssistant(call, activity)
  return { name: assistant?.name, headImg: assistant?.headImg }
}

const getPosterUrl = (strategyId: number) => `/static/classIntro/${strategyId}.png`
