import { ref } from 'vue'
import { requireData } from '@/apis/http'
import { INVITATION_TARGET, type InvitationColumn } from '@/apis/records/referral'
import { loadPosterContent } from '@/apis/referral'
import { useAction, useLoadingOverlay } from '@/composables'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { clearPoster, storePoster } from '@/services/pictures'
import { buildInvitationUrl, drawPoster, isMembership } from './poster'

export interface InvitationPoster {
  /** The poster as a `data:` URL, for the screen. */
  dataUrl: string
  /** The path of the same picture on the phone, for sharing. */
  filePath: string
}

/**
 * Creates posters with which the user invites others to buy a column (专栏, a paid series of lessons) or the membership.
 */
export function useInvitation(getPromoterId: () => number | undefined) {
  const page = usePage()
  const showLoadingOverlay = useLoadingOverlay()
  /** The poster on screen, if any. */
  const poster = ref<InvitationPoster>()

  async function createAndShowPoster(column: InvitationColumn) {
    const fields = isMembership(column)
      ? { type: INVITATION_TARGET.MEMBERSHIP }
      : { type: INVITATION_TARGET.COLUMN, columnId: column.columnId }
    const content = requireData(await loadPosterContent(fields))
    try {
      const dataUrl = await drawPoster(content, buildInvitationUrl(column, getPromoterId()))
      if (page.view.isClosed) return // Nobody would see the poster, so the phone needn't store it.
      const filePath = await storePoster(dataUrl)
      poster.value = { dataUrl, filePath }
    } catch {
      toast('生成海报失败，请重试')
    }
  }

  const openPoster = useAction(async (column: InvitationColumn) => {
    const hideLoadingOverlay = showLoadingOverlay('加载中')
    await createAndShowPoster(column).finally(hideLoadingOverlay)
  })

  function closePoster() {
    clearPoster()
    poster.value = undefined
  }

  return { poster, openPoster, closePoster }
}
