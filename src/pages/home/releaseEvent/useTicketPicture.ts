import { ref } from 'vue'
import { useAction } from '@/composables'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { wait } from '@/utils/wait'
import { describeTicketError, generateImage } from './ticketImage'

export type TicketPicture = ReturnType<typeof useTicketPicture>

/** The ticket gets this long to render, and the overlay to fade in. Drawing the picture then blocks the page for a moment. */
const RENDER_MS = 500

/** The state of `TicketOverlay`, which shows the ticket as a picture that the user can save. */
export function useTicketPicture(getTicketElement: () => HTMLElement | null | undefined) {
  const { view } = usePage()
  const isOpen = ref(false)
  const image = ref('')
  const errorMessage = ref('')

  const generate = useAction(async () => {
    image.value = ''
    isOpen.value = true
    await wait(RENDER_MS)
    try {
      image.value = await generateImage(getTicketElement())
    } catch (error) {
      errorMessage.value = describeTicketError(error)
      if (!view.isClosed) toast(errorMessage.value)
    }
  })

  return { isOpen, image, errorMessage, generate, generating: generate.isRunning }
}
