import { fetchNeighbors } from './fetchItem'
import { player, type Item } from './state'

let latestChange = 0

/**
 * Fetches the neighbors of the item in the player again after the user has reversed the order of a list. Does nothing
 * if the item isn't of the list's type.
 */
export async function updateNeighbors(type: number, order: Item['order']) {
  const { item } = player
  if (item?.type !== type) return
  latestChange++
  const ownChange = latestChange
  if (item.order === order) return
  const neighbors = await fetchNeighbors(item, order)
  // The user may have reversed the list again, or chosen another item.
  const isOutdated = ownChange !== latestChange || player.item !== item
  if (neighbors && !isOutdated) Object.assign(item, neighbors, { order })
}

/**
 * Changes the order without a request, unlike `updateNeighbors`: the neighbors stay, and the new order counts from the
 * next item on.
 */
export function setOrder(order: Item['order']) {
  if (player.item) player.item.order = order
}
