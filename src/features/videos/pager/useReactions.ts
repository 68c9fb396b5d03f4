import { toastIfNotShownYet } from '@/apis/http'
import { addFavorites, removeFavorites } from '@/apis/lessons'
import { toggleVideoLike } from '@/apis/videos'
import { useAction } from '@/composables'
import { requireLoginAndPhoneNumber } from '@/store/gate'
import { openLoginOnError } from '@/store/loginPage'
import { shareVideo, type LinkTarget } from '../sharing'
import type { Video, VideoContentType, VideoList } from '../video'
import type { PagerFeatures } from './features'

/** The server's codes for `isPraise`. */
const LIKE_OPERATION = { ADD: 1, REMOVE: 2 }

interface ReactionsOptions {
  list: VideoList
  features: Pick<PagerFeatures, 'requiresLoginToLikeAndShare' | 'listsFavorites'>
  contentType: VideoContentType
  linkTarget: LinkTarget
}

/**
 * Lets the user like and share a video, and add it to their favorites. Likes and favorites change on screen
 * immediately. If the request fails, they stay changed until the list is loaded again.
 */
export function useReactions({ list, features, contentType, linkTarget }: ReactionsOptions) {
  /**
   * Returns whether the user may like and share. If they have to log in or add a phone number first, this asks them to.
   */
  const ensureMayLikeAndShare = () => !features.requiresLoginToLikeAndShare || requireLoginAndPhoneNumber()

  let lastRequest: Promise<unknown> = Promise.resolve()
  /** Sends the requests one after the other, so that the server receives a like before its removal. */
  function sendInOrder(request: () => Promise<unknown>) {
    const tappedAt = Date.now()
    lastRequest = lastRequest.then(request).catch((error) => {
      toastIfNotShownYet(error)
      // If the user has closed the login page since the tap, it doesn't open again.
      openLoginOnError(error, tappedAt)
    })
  }

  function toggleLike(video: Video) {
    if (!ensureMayLikeAndShare()) return
    const isLiked = !video.whetherPraise
    const likeCount = addToCount(video.praiseCounts, isLiked ? 1 : -1)
    list.updateRow(video.key, { whetherPraise: isLiked, praiseCounts: likeCount })
    const operation = isLiked ? LIKE_OPERATION.ADD : LIKE_OPERATION.REMOVE
    sendInOrder(() => toggleVideoLike({ videoId: video.id, isPraise: operation }))
  }

  function toggleFavorite(video: Video) {
    if (!requireLoginAndPhoneNumber()) return
    const isFavorite = !video.whetherCollection
    const favoriteCount = addToCount(video.collectionCount, isFavorite ? 1 : -1)
    list.updateRow(video.key, { whetherCollection: isFavorite, collectionCount: favoriteCount })
    // The video stays on screen, but the server's list is now one shorter. So its next page has to start one earlier.
    if (features.listsFavorites && !isFavorite) list.noteRemovedOnServer()
    const updateFavorites = isFavorite ? addFavorites : removeFavorites
    sendInOrder(() => updateFavorites({ type: contentType, id: video.id }))
  }

  const share = useAction(async (video: Video) => {
    if (ensureMayLikeAndShare()) await shareVideo(video, linkTarget)
  })

  return { toggleLike, toggleFavorite, share }
}

const addToCount = (count: number | undefined, change: 1 | -1) => Math.max(0, (count ?? 0) + change)
