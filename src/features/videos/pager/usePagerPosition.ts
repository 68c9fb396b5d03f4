import { ref, watch } from 'vue'
import type { Video, VideoList } from '../video'
import type { Direction } from './useSwipe'

/** The next page of the list is loaded when no more than this many videos follow the current one. */
const MAX_REMAINING_VIDEOS = 2

/**
 * Keeps track of the video that the pager shows, and loads more videos before the user reaches the last one. Without
 * `initialVideoId`, the pager begins with the first video.
 */
export function usePagerPosition(list: VideoList, initialVideoId?: number) {
  const videos = list.rows
  const currentIndex = ref(0)
  const getCurrentVideo = () => videos.value.at(currentIndex.value)

  /**
   * Returns the position in a changed list, such as after a login: that of the current video, or of the initial one if
   * the list was empty.
   */
  function findNewIndex(newVideos: Video[], oldVideos: Video[]): number {
    const currentVideo = oldVideos.at(currentIndex.value)
    const isVideoToShow = ({ id, key }: Video) => (currentVideo ? key === currentVideo.key : id === initialVideoId)
    const newIndex = newVideos.findIndex(isVideoToShow)
    if (newIndex >= 0) return newIndex
    // The list doesn't contain this video. So the position stays, unless the list has become too short for it.
    const lastIndex = Math.max(0, newVideos.length - 1)
    return Math.min(currentIndex.value, lastIndex)
  }
  watch(
    videos,
    (newVideos, oldVideos = []) => {
      currentIndex.value = findNewIndex(newVideos, oldVideos)
    },
    // Synchronous, so that nothing looks up the old position in the new list.
    { immediate: true, flush: 'sync' },
  )

  function loadMoreIfNeeded() {
    const remainingCount = videos.value.length - 1 - currentIndex.value
    if (videos.value.length && remainingCount <= MAX_REMAINING_VIDEOS) void list.loadMore()
  }
  // Watches only the number of videos. The list itself also changes if the server sends a page of known videos, and the
  // app would then send one request after the other, without end.
  watch(() => videos.value.length, loadMoreIfNeeded)

  const hasNeighbor = (direction: Direction) => videos.value[currentIndex.value + direction] !== undefined

  /** Moves to the next or previous video. At the end of the list, only tries again to load more. */
  function changeVideo(direction: Direction) {
    if (hasNeighbor(direction)) currentIndex.value += direction
    loadMoreIfNeeded()
  }

  return { videos, currentIndex, getCurrentVideo, hasNeighbor, changeVideo }
}
