import { tellIfWordless } from '@/apis/http'
import { addFavorites, removeFavorites, videoPraise } from '@/apis/study'
import { useAction } from '@/habits'
import { openLoginAfter, passGate } from '@/store/gate'
import { shareVideo, type Home } from '../sharing'
import type { Manner, Video, VideoList, VideoWord } from '../video'

const PRAISE = { LIKE: 1, TAKE_BACK: 2 }
const moved = (count = 0, up: boolean) => Math.max(0, count + (up ? 1 : -1))

/** Liking, keeping and sharing. The first two show at once and stay, whatever the server answers. */
export function useReactions(list: VideoList, { gated, ofKept }: Manner, type: VideoWord, home: Home) {
  const passes = () => !gated || passGate()

  // A like and the tap that takes it back have to reach the server in their order.
  let queue: Promise<unknown> = Promise.resolve()
  function send(request: () => Promise<unknown>) {
    const since = Date.now()
    queue = queue.then(request).catch((error) => {
      tellIfWordless(error)
      openLoginAfter(error, since)
    })
  }

  return {
    like({ key, id: videoId, whetherPraise, praiseCounts }: Video) {
      if (!passes()) return
      const liked = !whetherPraise
      list.update(key, { whetherPraise: liked, praiseCounts: moved(praiseCounts, liked) })
      send(() => videoPraise({ videoId, isPraise: liked ? PRAISE.LIKE : PRAISE.TAKE_BACK }))
    },
    keep({ key, id, whetherCollection, collectionCount }: Video) {
      if (!passGate()) return
      const kept = !whetherCollection
      list.update(key, { whetherCollection: kept, collectionCount: moved(collectionCount, kept) })
      if (ofKept && !kept) list.movedUp()
      send(() => (kept ? addFavorites : removeFavorites)({ type, id }))
    },
    share: useAction(async (video: Video) => {
      if (passes()) await shareVideo(video, home)
    }),
  }
}
