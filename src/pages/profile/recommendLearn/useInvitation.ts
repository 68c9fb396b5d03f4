import { ref } from 'vue'
import { requireData } from '@/apis/http'
import { RECOMMEND_POSTER_TYPE, type RecommendColumn } from '@/apis/records/referral'
import { posterQrCode } from '@/apis/referral'
import { useAction, useLoadingOverlay } from '@/composables'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { clearPoster, storePoster } from '@/services/pictures'
import { buildInvitationUrl, drawPoster, isMembership } from './poster'

export interface InvitationPoster {
  /** The poster as a `data:` URL, for the screen. */
  png: string
  /** The path of the same picture on the phone, for sharing. */
  file: string
}

/**
 * Creates posters that invite to a column or to the membership. `poster` is the one on screen, until `closePoster` is
 * called.
 */
export function useInvitation(getPromoterId: () => number | undefined) {
  const page = usePage()
  const showLoadingOverlay = useLoadingOverlay()
  const poster = ref<InvitationPoster>()

  async function createPoster(column: RecommendColumn) {
    const fields = isMembership(column)
      ? { type: RECOMMEND_POSTER_TYPE.MEMBERSHIP }
      : { type: RECOMMEND_POSTER_TYPE.COLUMN, columnId: column.columnId }
    const content = requireData(await posterQrCode(fields))
    try {
      const png = await drawPoster(content, buildInvitationUrl(column, getPromoterId()))
      if (!page.view.isClosed) poster.value = { png, file: await storePoster(png) }
    } catch {
      toast('生成海报失败，请重试')
    }
  }
  const invite = useAction((column: RecommendColumn) => {
    const hideLoadingOverlay = showLoadingOverlay('加载中')
    return createPoster(column).finally(hideLoadingOverlay)
  })

  function closePoster() {
    clearPoster()
    poster.value = undefined
  }

  return { poster, invite, closePoster }
}
