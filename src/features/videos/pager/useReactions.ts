import { toastIfMessageEmpty } from '@/apis/http'
import { addFavorites, removeFavorites, videoPraise } from '@/apis/study'
import { useAction } from '@/composables'
import { openLoginOnError, requireLoginAndPhone } from '@/store/gate'
import { shareVideo, type FeedRoute } from '../sharing'
import type { PagerFeatures, Video, VideoContentType, VideoList } from '../video'

const LIKE_OPERATION = { ADD: 1, REMOVE: 2 }

/** Likes, favourites and shares. Likes and favourites change on screen at once, and stay so even if the request fails. */
export function useReactions(
  list: VideoList,
  { restrictsLikesAndShares, listsFavourites }: PagerFeatures,
  contentType: VideoContentType,
  feedRoute: FeedRoute,
) {
  const canLikeAndShare = () => !restrictsLikesAndShares || requireLoginAndPhone()

  let lastRequest: Promise<unknown> = Promise.resolve()
  /** Sends the requests one after the other, so that the server receives a like before its removal. */
  function sendInOrder(request: () => Promise<unknown>) {
    const requestedAt = Date.now()
    lastRequest = lastRequest.then(request).catch((error) => {
      toastIfMessageEmpty(error)
      openLoginOnError(error, requestedAt)
    })
  }

  function toggleLike({ key, id: videoId, whetherPraise, praiseCounts }: Video) {
    if (!canLikeAndShare()) return
    const isLiked = !whetherPraise
    list.updateRow(key, { whetherPraise: isLiked, praiseCounts: changeCount(praiseCounts, isLiked) })
    const isPraise = isLiked ? LIKE_OPERATION.ADD : LIKE_OPERATION.REMOVE
    sendInOrder(() => videoPraise({ videoId, isPraise }))
  }

  function toggleFavourite({ key, id, whetherCollection, collectionCount }: Video) {
    if (!requireLoginAndPhone()) return
    const isFavourite = !whetherCollection
    const newCount = changeCount(collectionCount, isFavourite)
    list.updateRow(key, { whetherCollection: isFavourite, collectionCount: newCount })
    if (listsFavourites && !isFavourite) list.noteRemovedOnServer()
    const sendFavourite = isFavourite ? addFavorites : removeFavorites
    sendInOrder(() => sendFavourite({ type: contentType, id }))
  }

  const share = useAction(async (video: Video) => {
    if (canLikeAndShare()) await shareVideo(video, feedRoute)
  })

  return { toggleLike, toggleFavourite, share }
}

const changeCount = (count = 0, isIncrease: boolean) => Math.max(0, count + (isIncrease ? 1 : -1))
