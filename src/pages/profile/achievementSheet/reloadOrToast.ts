import { getMessageToShow } from '@/apis/http'
import type { RequestState } from '@/composables'
import { toast } from '@/platform/feedback'

/**
 * Reloads data that is on screen. If that fails, the page shows the older data without an error, so the user gets a
 * toast.
 */
export async function reloadOrToast({ reload, data, error }: RequestState<unknown>) {
  await reload()
  if (data.value && error.value) toast(getMessageToShow(error.value))
}
