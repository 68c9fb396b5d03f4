import { computed, shallowRef, watch } from 'vue'
import { memberIndex } from '@/apis/account'
import { requireData } from '@/apis/http'
import { activityContentList, activityTypeList } from '@/apis/tickets'
import { useAction, useRequest } from '@/composables'
import { config } from '@/config'
import { buildInvitationRoute } from '@/features/tickets/invitation'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { base64ToFile, releaseLocalFile } from '@/platform/files'
import { ownMemberRecord } from '@/services/handovers/account'
import { invitationQrCodeFile } from '@/services/handovers/classes'
import { drawPng } from '@/services/pictures'
import { drawQrCode } from '@/services/pictures/drawing'

/**
 * Lets the user select a class, and then one of its activities or its presale. `makePoster` creates the QR code, and
 * opens the page that shows the poster.
 */
export function useInvitation() {
  /** Both are indexes in the server's lists. The server calls a class a "type", and what belongs to it "contents". */
  const typeIndex = shallowRef(0)
  const contentIndex = shallowRef(0)

  const typesRequest = useRequest(async () => requireData(await activityTypeList()).typeList ?? [])
  const type = computed(() => typesRequest.data.value?.[typeIndex.value])
  const contentsRequest = useRequest(
    async () => {
      const { typeId, strategyId } = type.value!
      return requireData(await activityContentList({ typeId, strategyId })).contentList ?? []
    },
    { immediate: false },
  )
  const content = computed(() => contentsRequest.data.value?.[contentIndex.value])

  function reloadContents() {
    contentsRequest.reset()
    contentIndex.value = 0
    void contentsRequest.reload()
  }
  watch(type, reloadContents, {
    flush: 'sync', // Otherwise a quick tap could combine the new type with a content of the old one.
  })

  const makePoster = useAction(async () => {
    // The user may select something else while the poster is created.
    const selectedType = type.value
    const selectedContent = content.value
    if (!selectedType || !selectedContent) return
    const promoteId = await getOwnPromoteId()
    if (!promoteId) {
      toast('邀请人信息获取失败，请稍后再试')
      return
    }

    await storeQrCode(config.url + buildInvitationRoute(selectedType, selectedContent, promoteId))
    await push('pages/profile/invitePractical/InvitePractical', {
      type: selectedContent.type,
      strategyId: selectedType.strategyId,
      typeId: selectedType.typeId,
      activityId: selectedContent.activityId,
      activityName: selectedContent.activityName,
    })
  })

  return { typesRequest, typeIndex, contentsRequest, contentIndex, content, makePoster }
}

/** Returns the id with which links name the user as their promoter. */
async function getOwnPromoteId(): Promise<string | undefined> {
  const storedId = ownMemberRecord.get()?.userid
  // Such as `V1001`.
  const userIdWithLetter = storedId ?? requireData(await memberIndex()).userinfo?.userid
  return userIdWithLetter?.slice(1)
}

const QR_CODE_SIZE = 200

/** Draws the QR code into a file, for the page that shows the poster. */
async function storeQrCode(link: string) {
  const oldFile = invitationQrCodeFile.take()
  if (oldFile) releaseLocalFile(oldFile)

  const square = { x: 0, y: 0, size: QR_CODE_SIZE }
  const png = await drawPng(QR_CODE_SIZE, QR_CODE_SIZE, (context) =>
    drawQrCode(context, link, square, { margin: 4, level: 'L' }),
  )
  invitationQrCodeFile.set(await base64ToFile(png, `invitation-${Date.now()}.png`))
}
