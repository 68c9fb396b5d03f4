/**
 * Chooses the address of a live room. The live web app may pass several, and some lack parameters that the room needs.
 */

import { isHttpUrl } from '@/utils/origins'

const ROOM_PATH = '/pages/live/detail/index'

/**
 * How many points an address gets for each parameter. `traceId` gets the most, since an order can't be assigned to the
 * user's visit without it.
 */
const PARAM_POINTS = { liveId: 2, source: 3, sourceType: 3, traceId: 4 }

/** Returns the address with the most points. Addresses that don't lead to a room are only used if there is no other. */
export function chooseRoomAddress(addresses: string[]): string {
  const roomAddresses = addresses.filter((address) => address.includes(ROOM_PATH))
  if (!roomAddresses.length) return preferWebAddress(addresses)
  const [bestAddress] = roomAddresses.sort((a, b) => {
    const pointsAhead = countPoints(b) - countPoints(a)
    const lengthAhead = b.length - a.length // The longer address may have further parameters.
    return pointsAhead === 0 ? lengthAhead : pointsAhead
  })
  return bestAddress
}

function countPoints(address: string): number {
  let points = isHttpUrl(address) ? 1 : 0
  for (const [name, paramPoints] of Object.entries(PARAM_POINTS)) {
    const hasParam = new RegExp(`[?&]${name}=`).test(address)
    if (hasParam) points += paramPoints
  }
  return points
}

/** Returns the first complete web address or, if there are only paths, the first path. */
export function preferWebAddress(addresses: string[]): string {
  return addresses.find(isHttpUrl) ?? addresses[0] ?? ''
}
