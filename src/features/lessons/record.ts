import type { DetailRecord } from '@/apis/records/lessons'
import type { AssistantContact } from '@/components/furniture/Assistant.vue'

export function assistantOf({
  recommendTel,
  recommendHeadPortrait = '',
  recommendRealName = '',
  lockStatus,
  qrCodeUrl,
}: DetailRecord): AssistantContact | undefined {
  return recommendTel
    ? {
        tel: recommendTel,
        headImg: recommendHeadPortrait,
        name: recommendRealName,
        lockStatus: lockStatus ?? undefined,
        qrCodeUrl,
      }
    : undefined
}
