import { watch } from 'vue'
import type { Endpoint } from '@/apis/endpoint'
import { isRefusal, RequestError, required } from '@/apis/http'
import { useLater, useRecord } from '@/habits'
import { toast } from '@/platform/feedback'
import { goOn } from '@/services/wayOut'
import { addressOnSite, withMemberData } from '@/utils/origins'

interface WebAddress {
  site: string
  /** From outside: it must not lead the token to anybody else. */
  path: string
  exchange: Endpoint<{ token?: string }>
  /** What the address carries beside the path. */
  fields(token: string): Record<string, string | number>
  /** Words in place of the server's, when no token comes. */
  failed?: string
  /** A refused token leads back, unless the page `stays`. */
  stays?: boolean
}

/** The address of a page on one of our sites, with a token that is exchanged for it. */
export function useWebAddress({ site, path, exchange, fields, failed, stays }: WebAddress) {
  const later = useLater()
  const page = addressOnSite(site, path)
  const address = useRecord(async () => {
    if (!page) throw new RequestError('链接无效，无法打开')
    const { token } = required(await exchange())
    return withMemberData(page, [site], fields(required(token)))
  })
  watch(address.failure, (failure) => {
    if (!page || !failure || failure.handled) return
    if (failed) toast(failed)
    if (isRefusal(failure) && !stays) later(1500, goOn)
  })
  return address
}
