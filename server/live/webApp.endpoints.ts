/**
 * A mock of the live web app, which shows the live rooms, and the endpoints for its requests. The live web app first
 * exchanges a ticket, or the login token of the app, for a viewer token. It sends that token with all further requests.
 */

import { defineEndpoints } from '../core/endpoints'
import { createPageHandler } from '../core/webPage'
import { roomPage } from './roomPage'
import { confirmInvitation, requireAccessibleRoom, type Room } from './rooms'
import { renderInvitation, renderRoom, renderRoomList } from './roomViews'
import { jsonEndpoint } from './service'
import { issueToken, redeemTicket, requireLoggedInUser, requireViewer } from './tokens'

/** The source type of users who have opened a shared link, which contains none. */
const ANDROID_APP = 'A'

/** Returns what the app needs to share a room, or the list of all rooms. */
function getShareFields(userId: number, room?: Room) {
  const route = room
    ? `detail/index?liveId=${room.id}&shareUserId=${userId}`
    : `entry/index?entryTarget=list&shareUserId=${userId}`
  return {
    title: room?.title ?? 'Velmora 直播',
    desc: room && `${room.host}在直播间等你`,
    // The app only shares links with HTTPS. The mock server has no HTTPS, so this link leads to a made-up site.
    link: `https://live.velmora.example/#/pages/live/${route}`,
  }
}

export default defineEndpoints({
  '/live-web/': createPageHandler(() => roomPage),

  /** Logs the user in to the live web app. Returns the viewer token. */
  '/live-api/web/session': jsonEndpoint(({ db, body }) => {
    // This is the ticket, under the name that the app uses in the address of a room.
    if (body.velmoraAuthCode) {
      const { userId, traceId } = redeemTicket(db, body.velmoraAuthCode)
      return issueToken(db, 'viewer', userId, traceId).token
    }
    const { userId } = requireLoggedInUser(db, body.velmoraToken)
    // Somebody who opens a shared link starts a new visit, so there is no trace id yet.
    const traceId = body.traceId ?? `web_${db.createId()}`
    return issueToken(db, 'viewer', userId, traceId).token
  }),

  /** Returns the HTML that the live web app shows: a room, the invitation to a closed room, or the list of rooms. */
  '/live-api/web/view': jsonEndpoint((call) => {
    const { db, origin, body } = call
    const { user, traceId } = requireViewer(call)
    const context = { db, origin, user, traceId, sourceType: body.sourceType ?? ANDROID_APP }
    if (body.liveId) {
      const room = requireAccessibleRoom(db, user.userId, body.liveId)
      return { liveId: room.id, html: renderRoom(context, room).text, share: getShareFields(user.userId, room) }
    }
    const view = body.entryTarget === 'whitelistConfirm' ? renderInvitation(context) : renderRoomList(context)
    return { html: view.text, share: getShareFields(user.userId) }
  }),

  /** Confirms the invitation to a closed room. Both fields come from the link in the invitation. */
  '/live-api/web/confirm': jsonEndpoint((call) => {
    const { noticeCode, noticeTicket } = call.body
    const { userId } = requireViewer(call).user
    const room = confirmInvitation(call.db, userId, noticeCode, noticeTicket)
    return { liveId: room.id }
  }),
})
