/**
 * The endpoints for the introductions of practical classes (实战班), from which users sign up. Each activity, which is one
 * run of a class, has an introduction. Another one is for users who pay before the date of the next activity is fixed.
 */

import type { ClassIntro } from '../../src/apis/records/classSignUp'
import type { INVITATION_TYPE } from '../../src/apis/records/ticketInvitations'
import type { CodeOf } from '../../src/utils/codes'
import { defineEndpoints, type Call, type Complete } from '../core/endpoints'
import { requireActivity } from '../database/practice/activities'
import { requireStrategy } from '../database/practice/strategies'
import { getActivityStatus, getPresaleStatus } from './introStatus'
import { findUserAssistant } from './userAssistant'

/** A response has to list all fields, but each kind of introduction sets only some of these. */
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
  /** The introduction before the date of the next activity is fixed. */
  actualCombatClassPresellIntroducePage(call) {
    const { id: strategyId } = requireStrategy(call.fields.strategyId)
    const invitationType: CodeOf<typeof INVITATION_TYPE> = Number(call.fields.type)
    const assistant = findUserAssistant(call)
    return {
      ...NO_CONTENT,
      name: assistant?.name,
      headImg: assistant?.headImg,
      // The app calls the status of the user `type`.
      type: getPresaleStatus(call, strategyId, invitationType, { hasAssistant: assistant !== undefined }),
      presellImg: getIntroPictureUrl(strategyId),
    }
  },

  /** The introduction of an activity at a venue. */
  actualCombatClassOfflineActivityIntroducePage: (call) => ({
    ...getActivityIntro(call),
    videoUrl: `${call.origin}/media/rainbow-plate.webm`,
    videoImgUrl: '/static/cover/talk-2.png',
  }),

  /** The introduction of an online activity. */
  actualCombatClassOnlineActivityIntroducePage: (call) => ({
    ...getActivityIntro(call),
    bannerImg: '/static/banner/family-1.png',
    bannerUrl: '/pages/home/wxLive/WxLive?id=1',
  }),
})

function getActivityIntro(call: Call): Complete<ClassIntro> {
  const activity = requireActivity(call.db, call.fields.activityId)
  const assistant = findUserAssistant(call, activity)
  return {
    ...NO_CONTENT,
    name: assistant?.name,
    headImg: assistant?.headImg,
    type: getActivityStatus(call, activity, { hasAssistant: assistant !== undefined }),
    activityTitle: activity.name,
    activityImg: getIntroPictureUrl(activity.strategyId),
  }
}

const getIntroPictureUrl = (strategyId: number) => `/static/classIntro/${strategyId}.png`
