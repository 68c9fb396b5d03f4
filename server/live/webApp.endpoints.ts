/**
 * The live web app, which shows the live rooms, and its requests. It first exchanges a ticket, or the login token of
 * the app, for a viewer token. It sends that token with all further requests.
 */

import { defineEndpoints } from '../core/endpoints'
import { createPageHandler } from '../core/webPage'
import { roomPage } from './roomPage'
import { confirmInvitation, requireAccessibleRoom, type Room } from './rooms'
import { renderInvitation, renderRoom, renderRoomList } from './roomViews'
import { jsonEndpoint } from './service'
import { issueToken, redeemTicket, requireLoggedInUser, requireViewer } from './tokens'

/** Returns what the app needs to share a room, or the list of all rooms. */
function getShareFields(userId: number, room?: Room) {
  const route = room ? `detail/index?liveId=${room.id}` : 'entry/index?entryTarget=list'
  return {
    title: room?.title ?? 'Velmora 直播',
    desc: room && `${room.host}在直播间等你`,
    // The app only shares links with HTTPS. The mock server has no HTTPS, so this link leads to a made-up site.
    link: `https://live.velmora.example/#/pages/live/${route}&shareUserId=${userId}`,
  }
}

export default defineEndpoints({
  '/live-web/': createPageHandler(() => roomPage),

  '/live-api/web/session': jsonEndpoint(({ db, body }) => {
    if (body.velmoraAuthCode) {
      const { userId, traceId } = redeemTicket(db, body.velmoraAuthCode)
      return issueToken(db, 'viewer', userId, traceId).token
    }
    const { userId } = requireLoggedInUser(db, body.velmoraToken)
    // Shared links to a room contain no trace id.
    const traceId = body.traceId ?? `web_${db.createId()}`
    return issueToken(db, 'viewer', userId, traceId).token
  }),

  /** Returns a room, the invitation into a closed room, or the list of all rooms. */
  '/live-api/web/view': jsonEndpoint((call) => {
    const { db, origin, body } = call
    const { user, traceId } = requireViewer(call)
    const context = { db, origin, user, traceId, sourceType: body.sourceType ?? 'A' }
    if (body.liveId) {
      const room = requireAccessibleRoom(db, user.userId, body.liveId)
      return { liveId: room.id, html: renderRoom(context, room).text, share: getShareFields(user.userId, room) }
    }
    const view = body.entryTarget === 'whitelistConfirm' ? renderInvitation(context) : renderRoomList(context)
    return { html: view.text, share: getShareFields(user.userId) }
  }),

  '/live-api/web/confirm': jsonEndpoint((call) => {
    const { noticeCode, noticeTicket } = call.body
    const { userId } = requireViewer(call).user
    const room = confirmInvitation(call.db, userId, noticeCode, noticeTicket)
    return { liveId: room.id }
  }),
})
