import { watch } from 'vue'
import type { Endpoint } from '@/apis/endpoint'
import { isHandledByApp, isRejection, RequestError, requireData } from '@/apis/http'
import { usePageTimeout, useRequest } from '@/composables'
import { toast } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { buildSiteAddress, appendUserData } from '@/utils/origins'

interface WebAddressOptions {
  site: string
  /** It comes from a link. If it leads to another site, the page isn't opened, because that site would receive the token. */
  path: string
  /** Exchanges the login's token for one that the site accepts. */
  exchangeToken: Endpoint<{ token?: string }>
  /** Returns the fields that are added to the address. */
  getQuery(token: string): Record<string, string | number>
  /** Shown if no token arrives. */
  errorMessage?: string
  /** Stays on the page if the server rejects the request. By default, the page closes. */
  staysOnRejection?: boolean
}

/**
 * Builds the address of a web page that belongs to the platform. The address contains a token, which has to be requested
 * first.
 */
export function useWebAddress({
  site,
  path,
  exchangeToken,
  getQuery,
  errorMessage,
  staysOnRejection,
}: WebAddressOptions) {
  const runLater = usePageTimeout()
  const pageAddress = buildSiteAddress(site, path)

  const addressRequest = useRequest(async () => {
    if (!pageAddress) throw new RequestError('链接无效，无法打开')
    const { token } = requireData(await exchangeToken())
    return appendUserData(pageAddress, [site], getQuery(requireData(token)))
  })

  watch(addressRequest.error, (error) => {
    if (!pageAddress || !error || isHandledByApp(error)) return
    if (errorMessage) toast(errorMessage)
    if (isRejection(error) && !staysOnRejection) runLater(1500, goBackOrHome)
  })
  return addressRequest
}
