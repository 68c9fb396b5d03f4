import { config } from '@/config'
import { normalizeBaseUrl } from '@/utils/origins'

/** Returns the URL of the live service. Without a setting for it, the platform's own server has to respond. */
export const getLiveServiceUrl = () => normalizeBaseUrl(config.liveApi || config.API)
