import { toastIfMessageUnreadable } from '@/apis/http'
import { addFavorites, removeFavorites } from '@/apis/lessons'
import { videoPraise } from '@/apis/videos'
import { useAction } from '@/composables'
import { requireLoginAndPhone } from '@/store/gate'
import { openLoginOnError } from '@/store/loginPage'
import { shareVideo, type FeedRoute } from '../sharing'
import type { PagerFeatures, Video, VideoContentType, VideoList } from '../video'

/** The server's codes for `isPraise`. */
const LIKE_OPERATION = { ADD: 1, REMOVE: 2 }

/**
 * Lets the user like and share a video, and add it to their favorites. Likes and favorites change on screen at once, and stay
 * changed even if the request fails.
 */
export function useReactions(
  list: VideoList,
  { restrictsLikesAndShares, listsFavorites }: PagerFeatures,
  contentType: VideoContentType,
  feedRoute: FeedRoute,
) {
  /** Returns whether the user may like and share. If not, the login page or a prompt has opened. */
  const requireLoginIfRestricted = () => !restrictsLikesAndShares || requireLoginAndPhone()

  let lastRequest: Promise<unknown> = Promise.resolve()
  /** Sends the requests one after the other, so that the server receives a like before its removal. */
  function sendInOrder(request: () => Promise<unknown>) {
    const requestedAt = Date.now()
    lastRequest = lastRequest.then(request).catch((error) => {
      toastIfMessageUnreadable(error)
      openLoginOnError(error, requestedAt)
    })
  }

  function toggleLike({ key, id: videoId, whetherPraise, praiseCounts }: Video) {
    if (!requireLoginIfRestricted()) return
    const isLiked = !whetherPraise
    list.updateRow(key, { whetherPraise: isLiked, praiseCounts: changeCount(praiseCounts, isLiked) })
    const operation = isLiked ? LIKE_OPERATION.ADD : LIKE_OPERATION.REMOVE
    sendInOrder(() => videoPraise({ videoId, isPraise: operation }))
  }

  function toggleFavorite({ key, id, whetherCollection, collectionCount }: Video) {
    if (!requireLoginAndPhone()) return
    const isFavorite = !whetherCollection
    const newCount = changeCount(collectionCount, isFavorite)
    list.updateRow(key, { whetherCollection: isFavorite, collectionCount: newCount })
    if (listsFavorites && !isFavorite) list.noteRemovedOnServer()
    const sendFavorite = isFavorite ? addFavorites : removeFavorites
    sendInOrder(() => sendFavorite({ type: contentType, id }))
  }

  const share = useAction(async (video: Video) => {
    if (requireLoginIfRestricted()) await shareVideo(video, feedRoute)
  })

  return { toggleLike, toggleFavorite, share }
}

const changeCount = (count = 0, isIncrease: boolean) => Math.max(0, count + (isIncrease ? 1 : -1))
