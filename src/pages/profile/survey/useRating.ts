import { computed, ref, watch } from 'vue'
import type { Rating } from '@/apis/records/tickets'
import { useDraft, useRequest, useSubmission } from '@/composables'
import { toast } from '@/platform/feedback'
import { isSameText } from '@/utils/text'

/** What the user rates with stars. */
type Criterion = Exclude<keyof Rating, 'opinion'>
type RatingInputs = Rating & { opinion: string }

interface RatingOptions {
  /** Such as `class`. Each rating has a draft of its own, which is stored under this name. */
  name: string
  criteria: Array<{ key: Criterion; label: string }>
  /** `isOpen` is false while there is nothing that the user could rate. `saved` is the rating that the user has given. */
  load(): Promise<{ isOpen: boolean; saved?: Rating }>
  save(rating: Rating, options: { signal: AbortSignal }): Promise<unknown>
}

/** A rating with stars and a text, which the user can submit only once. `RatingForm` shows it. */
export function useRating({ name, criteria, load, save }: RatingOptions) {
  const request = useRequest(load, { immediate: false })
  const { content: draft, removeSent } = useDraft(
    () => `rating:${name}`,
    (): RatingInputs => ({ opinion: '' }),
  )
  watch(request.data, (data) => {
    if (data?.saved) removeSent(draft.value)
  })

  const isSaved = computed(() => Boolean(request.data.value?.saved))
  /** The saved rating, or what the user has entered so far. */
  const shownRating = computed(() => ({ ...draft.value, ...request.data.value?.saved }))
  const canSubmit = computed(() => !isSaved.value && criteria.some(({ key }) => shownRating.value[key]))

  /** The text that the server has rejected, because the user had already submitted a rating, for example on another phone. */
  const rejectedOpinion = ref('')

  const sendRating = useSubmission({
    isIdempotent: true,
    send: (rating: RatingInputs, signal) => save(rating, { signal }),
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
      if (isSaved.value && shownRating.value.opinion !== opinion) rejectedOpinion.value = opinion
    },
    async onSuccess(rating) {
      request.data.value = { isOpen: true, saved: rating }
      await request.reload()
    },
  })

  /** The button can be tapped as soon as one criterion has stars. Then a message asks for the others. */
  function submit() {
    if (!canSubmit.value) return
    const isComplete = criteria.every(({ key }) => shownRating.value[key])
    if (isComplete) void sendRating({ ...draft.value })
    else toast('请完成所有评价')
  }

  return { criteria, request, draft, isSaved, shownRating, canSubmit, rejectedOpinion, submit }
}
