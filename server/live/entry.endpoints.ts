/**
 * The requests with which the app prepares the entry into a live room: it asks for the address of the live web app, and
 * for a ticket that lets the user enter.
 */

import { defineEndpoints, type Call } from '../core/endpoints'
import { getLiveAddresses } from './addresses'
import { requireAccessibleRoom, requireRoomOnAir } from './rooms'
import { jsonEndpoint } from './service'
import { issueToken, requireLoggedInUser } from './tokens'

const ADDRESS_LIFETIME_SECONDS = 300

const getWebAppUrl = ({ db, origin }: Call) => getLiveAddresses(db).webAppUrl ?? `${origin}/live-web`

export default defineEndpoints({
  /** Checks the login of a user who re-enters a room. The app doesn't sign this request. */
  '/vlmr/web/user/v1.0/liveValidateSession': {
    unsigned: ({ requireUser }) => ({ userId: requireUser().userId }),
  },

  /** Tells the app where the live web app is. */
  '/live-api/api/v1/app/live/domain-dispatch': jsonEndpoint((call) => {
    // Rooms need this address later, when they send the user to the app's shop.
    getLiveAddresses(call.db).serviceOrigin = call.origin
    return {
      selectedDomain: getWebAppUrl(call),
      traceId: call.body.traceId,
      assignmentTtl: ADDRESS_LIFETIME_SECONDS,
      version: '1',
    }
  }),

  /** The app only sends this request if `domain-dispatch` has failed. */
  '/live-api/api/v1/app/live/domain-config': jsonEndpoint((call) => ({
    publishedDomain: getWebAppUrl(call),
    ttl: ADDRESS_LIFETIME_SECONDS,
    version: '1',
  })),

  /** Issues the ticket with which the live web app logs the user in, and says which room opens. */
  '/live-api/api/v1/app/live/entry-ticket': jsonEndpoint(({ db, body }) => {
    const { userId } = requireLoggedInUser(db, body.velmoraToken)
    // The app sends 0 if the link doesn't say which room to open.
    const isRoomGiven = Number(body.liveId) > 0
    const room = isRoomGiven ? requireAccessibleRoom(db, userId, body.liveId) : requireRoomOnAir(db, userId)
    const { token, expiresAt } = issueToken(db, 'ticket', userId, body.traceId ?? '')
    return { velmoraAuthCode: token, expireAt: expiresAt, liveId: room.id }
  }),
})
