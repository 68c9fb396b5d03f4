import { ref } from 'vue'
import { useAction } from '@/habits'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { wait } from '@/utils/wait'
import { generateImage, wordsFor } from './ticketImage'

/** The face is laid out and the dark layer has come before the drawing takes the processor. */
const SETTLE_MS = 500

/** The ticket as a picture, in its layer over the page. */
export function useTicketPicture(face: () => HTMLElement | null | undefined) {
  const { view } = usePage()
  const shown = ref(false)
  const image = ref('')
  const failed = ref('')

  const make = useAction(async () => {
    image.value = ''
    shown.value = true
    await wait(SETTLE_MS)
    try {
      image.value = await generateImage(face())
    } catch (error) {
      failed.value = wordsFor(error)
      if (!view.gone) toast(failed.value)
    }
  })
  return { shown, image, failed, make, generating: make.running }
}
export type TicketPicture = ReturnType<typeof useTicketPicture>
