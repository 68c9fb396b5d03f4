import { computed, ref, watch } from 'vue'
import type { Rating } from '@/apis/records/tickets'
import { useDraft, useRequest, useSubmission } from '@/composables'
import { toast } from '@/platform/feedback'
import { isSameText } from '@/utils/text'
import type { LoadedRating } from './ratingRequests'

/** What the user rates with stars. */
type Criterion = Exclude<keyof Rating, 'opinion'>
type RatingDraft = Rating & { opinion: string }

interface RatingOptions {
  /** Each rating has a draft of its own, which is stored under this name. */
  draftName: string
  criteria: Array<{ key: Criterion; label: string }>
  load(): Promise<LoadedRating>
  save(rating: Rating, options: { signal: AbortSignal }): Promise<unknown>
}

/**
 * A rating with stars and a text, which the user can submit only once. `RatingForm` shows it. Call `request.reload` to
 * load it.
 */
export function useRating({ draftName, criteria, load, save }: RatingOptions) {
  const request = useRequest(load, { immediate: false })
  const { content: draft, clear: clearDraft } = useDraft(
    () => `rating:${draftName}`,
    (): RatingDraft => ({ opinion: '' }),
  )
  // The user can't change a saved rating, so its draft is no longer needed.
  watch(request.data, (data) => {
    if (data?.saved) clearDraft()
  })

  const savedRating = computed(() => request.data.value?.saved)
  const isSaved = computed(() => Boolean(savedRating.value))
  /** The saved rating, or what the user has entered so far. */
  const shownRating = computed(() => savedRating.value ?? draft.value)
  /** Whether the submit button works. One criterion with stars is enough, so that `submit` can ask for the others. */
  const isSubmitEnabled = computed(() => !isSaved.value && criteria.some(({ key }) => draft.value[key]))

  /**
   * The text of a rating that the server has rejected, because the user had already submitted another one, for example
   * on another phone. The form shows the text, so that the user can copy it.
   */
  const unsentOpinion = ref('')

  const sendRating = useSubmission({
    isSafeToResend: true, // The server rejects a second rating.
    send: (rating: RatingDraft, signal) => save(rating, { signal }),
    lostResponseCheck: {
      async wasReceived(rating) {
        const { saved } = await load()
        if (!saved) return false
        const hasSameStars = criteria.every(({ key }) => Number(saved[key]) === rating[key])
        return hasSameStars && isSameText(saved.opinion, rating.opinion)
      },
    },
    async onRejected(_, { opinion }) {
      await request.reload()
      const wasOpinionSaved = isSameText(savedRating.value?.opinion, opinion)
      if (isSaved.value && !wasOpinionSaved) unsentOpinion.value = opinion
    },
    async onSuccess(rating) {
      // Shows the rating as saved, even if the request fails.
      request.data.value = { canRate: true, saved: rating }
      await request.reload()
    },
  })

  function submit() {
    if (!isSubmitEnabled.value) return
    const isComplete = criteria.every(({ key }) => draft.value[key])
    if (isComplete) void sendRating({ ...draft.value })
    else toast('请完成所有评价')
  }

  return { criteria, request, draft, isSaved, shownRating, isSubmitEnabled, unsentOpinion, submit }
}
