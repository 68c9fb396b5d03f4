import type { Ref } from 'vue'

/** Keeps the position of a video while its source is replaced, because the element itself starts each source at 0. */
export function createStoredPosition(
  video: Readonly<Ref<HTMLVideoElement | null>>,
  getStartAt: () => number | undefined,
) {
  /** In seconds. `undefined` for a new video, which starts at `startAt`. */
  let storedPosition: number | undefined
  return {
    save() {
      // If the video has failed before it could play, it is at 0. Then the previous position is still right.
      storedPosition = video.value?.currentTime || storedPosition
    },
    /** Continues at the stored position. For the event `loadedmetadata`. */
    restore() {
      const element = video.value!
      const position = storedPosition ?? getStartAt() ?? 0
      // A live broadcast has no finite duration. It always continues at the present.
      const isRecording = Number.isFinite(element.duration)
      if (position && isRecording) element.currentTime = position
      // From now on, the element has the right position. This is 0 and not `undefined`, because `startAt` only applies
      // to the first source.
      storedPosition = 0
    },
    /** Call this before another video is loaded. */
    reset() {
      storedPosition = undefined
    },
  }
}
