/** The endpoints for the page of a broadcast. `broadcastStream.endpoints.ts` contains the stream. */

import { BROADCAST_STATUS } from '../../src/apis/records/live'
import { defineEndpoints, RESPONSE_CODE, throwRejection, throwRejectionWithCode, type Call } from '../core/endpoints'
import { html } from '../core/webPage'
import { sendAsMilliseconds } from '../core/time'
import { findLesson } from '../database/lessons/lessons'
import { getBroadcasts, getBroadcastStatus } from './broadcasts'

const NOT_FOUND = '直播不存在'

const requireBroadcast = ({ db }: Call, id: string) =>
  getBroadcasts(db).find((broadcast) => broadcast.id === Number(id)) ?? throwRejection(NOT_FOUND)

export default defineEndpoints({
  /** A broadcast, with the address of its stream. */
  getLiveInfo: (call) => {
    const { db, fields, origin } = call
    if (!call.requireUser().telephone) throwRejectionWithCode(RESPONSE_CODE.PHONE_REQUIRED, '请先绑定手机号')
    const broadcast = requireBroadcast(call, fields.id)
    const isPreviewPage = fields.debugStatus === 'true' // The app sends false on the page for viewers.
    if (broadcast.isPreviewOnly && !isPreviewPage) throwRejection(NOT_FOUND)
    const status = getBroadcastStatus(db, broadcast)
    const hasStream = status === BROADCAST_STATUS.LIVE || status === BROADCAST_STATUS.PREPARING
    const coverUrl = `${origin}/static/cover/${broadcast.topic}-1.png`
    const paragraphs = broadcast.introduction.map((text) => html`<p>${text}</p>`)
    return {
      liveBroadcasting: {
        title: broadcast.title,
        introduction: html`${paragraphs}<img src="${coverUrl}" />`.text,
        airtime: sendAsMilliseconds(broadcast.startsAt),
        playTime: status === BROADCAST_STATUS.ENDED ? broadcast.durationMs / 1000 : 0,
        viewCount: broadcast.totalViewers,
        total: broadcast.courseIds.length,
        status,
        detailPictureUrl: coverUrl,
      },
      onLineCount: broadcast.currentViewers,
      // Unlike the `status` of the broadcast above, this only says whether the stream can be played.
      status: hasStream,
      systemTime: sendAsMilliseconds(db.now()),
      // The app doesn't use this URL, and there is no RTMP server.
      rtmpPullUrl: hasStream ? `rtmp://${new URL(origin).hostname}/broadcast` : undefined,
      hlsPullUrl: hasStream ? `${origin}/broadcast/index.m3u8` : undefined,
    }
  },

  /**
   * Returns the number of viewers. With the type "add" or "subtract", the app also reports that the user has opened or
   * closed the page.
   */
  getViewCount: (call) => {
    const broadcast = requireBroadcast(call, call.fields.id)
    if (call.fields.type === 'add') {
      broadcast.currentViewers++
      broadcast.totalViewers++
    }
    if (call.fields.type === 'subtract') broadcast.currentViewers = Math.max(0, broadcast.currentViewers - 1)
    return { onLineCount: broadcast.currentViewers }
  },

  /** The courses that the page offers during the broadcast. */
  getLiveCourse: (call) => {
    const { courseIds } = requireBroadcast(call, call.fields.broadcastId)
    const courses = courseIds.map((id) => findLesson('course', id)).filter((course) => course !== undefined)
    return {
      courseList: courses.map(({ id, cover, title }) => ({ courseId: id, courseLogo: cover, courseTitle: title })),
      total: courses.length,
    }
  },
})
