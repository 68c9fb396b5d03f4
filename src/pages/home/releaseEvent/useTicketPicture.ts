import { ref } from 'vue'
import { useAction } from '@/composables'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { wait } from '@/utils/wait'
import { describeTicketError, generateImage } from './ticketImage'

export type TicketPicture = ReturnType<typeof useTicketPicture>

/**
 * Before the ticket is drawn, the page has to render it. The overlay also fades in during this time, because drawing
 * blocks the page for a moment.
 */
const DELAY_BEFORE_DRAWING_MS = 500

/** The state of `TicketOverlay`, which shows the ticket as a picture that the user can save. */
export function useTicketPicture(getTicketElement: () => HTMLElement | null | undefined) {
  const { view } = usePage()
  const isOpen = ref(false)
  /** The picture as a data URL. Empty until it is finished. */
  const pictureUrl = ref('')
  /** Why there is no picture. The overlay shows this with a button to try again. */
  const errorMessage = ref('')

  /** Opens the overlay, and draws the ticket for it. The overlay can't be closed meanwhile. */
  const showNewPicture = useAction(async () => {
    pictureUrl.value = ''
    errorMessage.value = ''
    isOpen.value = true
    await wait(DELAY_BEFORE_DRAWING_MS)
    try {
      pictureUrl.value = await generateImage(getTicketElement())
    } catch (error) {
      errorMessage.value = describeTicketError(error)
      if (!view.isClosed) toast(errorMessage.value) // The user may close the overlay before reading the message.
    }
  })

  return { isOpen, pictureUrl, errorMessage, showNewPicture, isDrawing: showNewPicture.isLocked }
}
