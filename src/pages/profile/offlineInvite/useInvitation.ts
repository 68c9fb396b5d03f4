import { computed, shallowRef, watch } from 'vue'
import { loadOwnMember } from '@/apis/account'
import { requireData } from '@/apis/http'
import { loadOffers, loadActivityTypes } from '@/apis/ticketSales'
import { useAction, useHasUserLeft, useRequest } from '@/composables'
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
 * Lets the user select a class, and then one of its offers: an activity or the presale. `openPoster` creates a QR code
 * for the offer, and opens the page that shows the poster.
 */
export function useInvitation() {
  const hasUserLeft = useHasUserLeft()
  // Both are indexes in the server's lists. The server calls the classes "types", and their offers "contents".
  const classIndex = shallowRef(0)
  const offerIndex = shallowRef(0)

  const classesRequest = useRequest(async () => requireData(await loadActivityTypes()).typeList ?? [])
  const selectedClass = computed(() => classesRequest.data.value?.[classIndex.value])
  const offersRequest = useRequest(
    async () => {
      const { typeId, strategyId } = requireData(selectedClass.value)
      return requireData(await loadOffers({ typeId, strategyId })).contentList ?? []
    },
    { immediate: false },
  )
  const selectedOffer = computed(() => offersRequest.data.value?.[offerIndex.value])

  function reloadOffers() {
    offersRequest.reset()
    offerIndex.value = 0
    void offersRequest.reload()
  }
  watch(selectedClass, reloadOffers, {
    flush: 'sync', // Without this, a quick tap could combine the new class with an offer of the old one.
  })

  const openPoster = useAction(async () => {
    // The user may select something else while the QR code is created.
    const classOfPoster = selectedClass.value
    const offerOfPoster = selectedOffer.value
    if (!classOfPoster || !offerOfPoster) return
    const promoterId = await getOwnPromoterId()
    if (!promoterId) {
      toast('邀请人信息获取失败，请稍后再试')
      return
    }

    await storeQrCode(config.url + buildInvitationRoute(classOfPoster, offerOfPoster, promoterId))
    if (hasUserLeft()) return
    await push('pages/profile/invitePractical/InvitePractical', {
      type: offerOfPoster.type,
      strategyId: classOfPoster.strategyId,
      typeId: classOfPoster.typeId,
      activityId: offerOfPoster.activityId,
      activityName: offerOfPoster.activityName,
    })
  })

  return { classesRequest, classIndex, offersRequest, offerIndex, selectedOffer, openPoster }
}

/** Returns the id that links contain to show who has sent the invitation. */
async function getOwnPromoterId(): Promise<string | undefined> {
  const storedId = ownMemberRecord.get()?.userid
  const userId = storedId ?? requireData(await loadOwnMember()).userinfo?.userid
  // The id starts with a letter, such as `V1001`. Links only contain the number.
  return userId?.slice(1)
}

const QR_CODE_SIZE = 200

/** Draws the QR code into a file, for the page that shows the poster. The file of the previous poster is deleted. */
async function storeQrCode(link: string) {
  const previousFile = invitationQrCodeFile.take()
  if (previousFile) releaseLocalFile(previousFile)

  const square = { x: 0, y: 0, size: QR_CODE_SIZE }
  const png = await drawPng(QR_CODE_SIZE, QR_CODE_SIZE, (context) =>
    drawQrCode(context, link, square, { margin: 4, level: 'L' }),
  )
  invitationQrCodeFile.set(await base64ToFile(png, `invitation-${Date.now()}.png`))
}
