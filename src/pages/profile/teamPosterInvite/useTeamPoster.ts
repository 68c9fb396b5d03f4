import { computed, ref, watch } from 'vue'
import { requireData } from '@/apis/http'
import type { ReferrerChoice, TeamPoster } from '@/apis/records/referral'
import { getColumnRelative, teamInvitePoster } from '@/apis/referral'
import { useAction, useLoadingOverlay, useRequest } from '@/composables'
import { drawText } from '@/features/referral/posters'
import { toast } from '@/platform/feedback'
import { drawPng, loadPicture } from '@/services/pictures'
import { truncate } from '@/utils/truncate'

const WIDTH = 654
const HEIGHT = 920

/**
 * Lets the user select a column and, if they want, a referrer. `createPoster` creates a poster that invites to the
 * column.
 */
export function useTeamPoster() {
  const showLoadingOverlay = useLoadingOverlay()
  const groupsRequest = useRequest(async () => Array.from((await getColumnRelative()) ?? []))
  /**
   * The columns are divided into groups by type. These are the indexes of the selected group, and of the column in it.
   */
  const groupIndex = ref(0)
  const columnIndex = ref(0)
  watch(groupIndex, () => {
    columnIndex.value = 0
  })
  const group = computed(() => groupsRequest.data.value?.[groupIndex.value])
  const columns = computed(() => group.value?.columnList ?? [])
  const referrer = ref<ReferrerChoice>()
  /** The `data:` URL of the poster. Empty until the poster is created. */
  const poster = ref('')

  async function loadAndDrawPoster() {
    const column = columns.value.at(columnIndex.value)
    if (!column) {
      toast('该类型暂无专栏')
      return
    }
    const recommendId = referrer.value?.userId ?? ''
    const content = requireData(
      await teamInvitePoster({ type: group.value?.type, sourceId: column.sourceId, recommendId }),
    )
    try {
      poster.value = await drawPoster(content)
    } catch {
      toast('生成海报失败，请刷新重试')
    }
  }
  const createPoster = useAction(() => {
    const hideLoadingOverlay = showLoadingOverlay()
    return loadAndDrawPoster().finally(hideLoadingOverlay)
  })

  return { groupsRequest, groupIndex, columns, columnIndex, referrer, poster, createPoster }
}

async function drawPoster({ sourcePicture = '', qrCode = '', recommend }: TeamPoster) {
  const [backgroundImage, qrCodeImage] = await Promise.all([loadPicture(sourcePicture), loadPicture(qrCode)])
  return drawPng(WIDTH, HEIGHT, (context) => {
    context.drawImage(backgroundImage, 0, 0, WIDTH, HEIGHT)
    context.drawImage(qrCodeImage, 506, 788, 112, 112)
    drawText(context, truncate(recommend, 13), { x: 36, y: 836, font: 'bold 32px', color: '#333333' })
    drawText(context, '邀请您学习Velmora课程', { x: 36, y: 878, font: '28px', color: '#777777' })
  })
}
