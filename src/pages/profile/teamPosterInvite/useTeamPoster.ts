import { computed, ref, watch } from 'vue'
import { requireData } from '@/apis/http'
import type { ReferrerChoice, TeamPoster } from '@/apis/records/referral'
import { getColumnRelative, teamInvitePoster } from '@/apis/study'
import { drawText } from '@/features/referral/posters'
import { useAction, useLoadingOverlay, useRequest } from '@/composables'
import { toast } from '@/platform/feedback'
import { canvasToPng, loadPicture } from '@/services/pictures'
import { truncate } from '@/utils/truncate'

const WIDTH = 654
const HEIGHT = 920

/** Lets the user choose a column and a referrer, and creates a poster that invites to the column. */
export function useTeamPoster() {
  const showLoadingOverlay = useLoadingOverlay()
  const groups = useRequest(async () => Array.from((await getColumnRelative()) ?? []))
  /** Index of the chosen group of columns, and of the column in it. */
  const groupIndex = ref(0)
  const columnIndex = ref(0)
  watch(groupIndex, () => {
    columnIndex.value = 0
  })
  const group = computed(() => groups.data.value?.[groupIndex.value])
  const columns = computed(() => group.value?.columnList ?? [])
  const referrer = ref<ReferrerChoice>()
  /** The `data:` URL of the poster. Empty until it is created. */
  const poster = ref('')

  async function createPoster() {
    const column = columns.value.at(columnIndex.value)
    if (!column) return toast('该类型暂无专栏')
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
  const generate = useAction(() => createPoster().finally(showLoadingOverlay()))

  return { groups, groupIndex, columns, columnIndex, referrer, poster, generate }
}

async function drawPoster({ sourcePicture = '', qrCode = '', recommend }: TeamPoster) {
  const [backgroundImage, qrCodeImage] = await Promise.all([loadPicture(sourcePicture), loadPicture(qrCode)])
  return canvasToPng(WIDTH, HEIGHT, (context) => {
    context.drawImage(backgroundImage, 0, 0, WIDTH, HEIGHT)
    context.drawImage(qrCodeImage, 506, 788, 112, 112)
    drawText(context, truncate(recommend, 13), 36, 836, 'bold 32px', '#333333')
    drawText(context, '邀请您学习Velmora课程', 36, 878, '28px', '#777777')
  })
}
