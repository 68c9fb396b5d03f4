import { watch } from 'vue'
import type { Endpoint } from '@/apis/endpoint'
import { isHandledByApp, isRejection, RequestError, requireData } from '@/apis/http'
import { usePageTimeout, useRequest } from '@/composables'
import { toast, MESSAGE_READING_MS } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { appendUserData, buildSiteUrl } from '@/utils/origins'

interface WebAddressOptions {
  /** The origin of a site that belongs to the platform. */
  site: string
  /** The path of the web page on that site. Usually it comes from a link, so it may be invalid. */
  path: string
  /** Requests a token that the site accepts. */
  exchangeToken: Endpoint<{ token?: string }>
  /** Returns the fields that are added to the address. */
  getQuery(token: string): Record<string, string | number>
  /** Shown as a toast if the request for the token fails. */
  errorMessage?: string
  /** If true, the page stays open when the server rejects the request for the token. By default, it closes. */
  staysOpenWhenRejected?: boolean
}

/**
 * Builds the address of a web page that belongs to the platform. The address contains a token that identifies the user
 * to the web page. If the path leads to another site, there is no address, because that site would receive the token.
 */
export function useWebAddress(options: WebAddressOptions) {
  const { site, path, exchangeToken, getQuery, errorMessage, staysOpenWhenRejected } = options
  const runLater = usePageTimeout()
  const pageAddress = buildSiteUrl(site, path)

  const addressRequest = useRequest(async () => {
    if (!pageAddress) throw new RequestError('链接无效，无法打开')
    const response = requireData(await exchangeToken())
    const token = requireData(response.token)
    // `appendUserData` leaves the token out if the address isn't on one of these sites.
    const trustedSites = [site]
    return appendUserData(pageAddress, trustedSites, getQuery(token))
  })

  watch(addressRequest.error, (error) => {
    // The page itself shows that a link is invalid.
    const isLinkInvalid = !pageAddress
    // The app itself reacts to some errors, for example by opening the login page.
    if (!error || isLinkInvalid || isHandledByApp(error)) return
    if (errorMessage) toast(errorMessage)
    if (isRejection(error) && !staysOpenWhenRejected) runLater(MESSAGE_READING_MS, goBackOrHome)
  })
  return addressRequest
}
