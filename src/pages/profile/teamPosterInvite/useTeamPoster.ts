import { computed, ref, watch } from 'vue'
import { requireData } from '@/apis/http'
import type { ReferrerChoice, TeamPoster } from '@/apis/records/referral'
import { getPosterColumns, teamInvitePoster } from '@/apis/referral'
import { useAction, useLoadingOverlay, useRequest } from '@/composables'
import { drawText } from '@/features/referral/posters'
import { toast } from '@/platform/feedback'
import { drawPng, loadPicture } from '@/services/pictures'
import { toList } from '@/utils/lists'
import { truncate } from '@/utils/truncate'

const WIDTH = 654
const HEIGHT = 920
const QR_CODE = { x: 506, y: 788, size: 112 }

/**
 * Lets the user select a column (专栏, a paid series of lessons) and, if they want, a referrer. `createPoster` then draws
 * a poster that invites people to buy the column.
 */
export function useTeamPoster() {
  const showLoadingOverlay = useLoadingOverlay()
  const groupsRequest = useRequest(async () => toList(await getPosterColumns()))
  /** Each group has the columns of one type. */
  const groupIndex = ref(0)
  /** The position in the selected group. */
  const columnIndex = ref(0)
  watch(groupIndex, () => {
    columnIndex.value = 0
  })
  const group = computed(() => groupsRequest.data.value?.[groupIndex.value])
  const columns = computed(() => toList(group.value?.columnList))
  const referrer = ref<ReferrerChoice>()
  /** A `data:` URL. Empty until the poster is created. */
  const posterUrl = ref('')

  async function loadAndDrawPoster() {
    const column = columns.value.at(columnIndex.value)
    if (!column) {
      toast('该类型暂无专栏')
      return
    }
    const referrerId = referrer.value?.userId ?? ''
    const fields = { type: group.value?.type, sourceId: column.sourceId, recommendId: referrerId }
    const content = requireData(await teamInvitePoster(fields))
    try {
      posterUrl.value = await drawPoster(content)
    } catch {
      toast('生成海报失败，请刷新重试')
    }
  }
  const createPoster = useAction(() => {
    const hideLoadingOverlay = showLoadingOverlay()
    return loadAndDrawPoster().finally(hideLoadingOverlay)
  })

  return { groupsRequest, groupIndex, columns, columnIndex, referrer, posterUrl, createPoster }
}

async function drawPoster({ sourcePicture = '', qrCode = '', recommend: inviterName }: TeamPoster) {
  const [backgroundImage, qrCodeImage] = await Promise.all([loadPicture(sourcePicture), loadPicture(qrCode)])
  return drawPng(WIDTH, HEIGHT, (context) => {
    context.drawImage(backgroundImage, 0, 0, WIDTH, HEIGHT)
    context.drawImage(qrCodeImage, QR_CODE.x, QR_CODE.y, QR_CODE.size, QR_CODE.size)
    drawText(context, truncate(inviterName, 13), { x: 36, y: 836, font: 'bold 32px', color: '#333333' })
    drawText(context, '邀请您学习Velmora课程', { x: 36, y: 878, font: '28px', color: '#777777' })
  })
}
