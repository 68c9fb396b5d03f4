import { shallowRef, watch } from 'vue'
import type { Fields } from '@/apis/http'
import type { FansPage } from '@/apis/records/referral'
import { getFansList } from '@/apis/referral'
import { useNumberedList } from '@/components/ledger/useNumberedList'
import { onReturn } from '@/navigation'

/**
 * Loads a list of fans. `getFilter` returns the fields for sorting and searching. `summary` is a response of the
 * server, which also contains the number of fans, and whether the user may see their phone numbers.
 */
export function useFans(pageSize: number, getFilter: () => Fields) {
  const list = useNumberedList({
    pageSize,
    getFilter,
    load: (page, filter) => getFansList({ ...filter, ...page }),
    getRows: (response) => response.fansList,
  })
  onReturn(list.reload)

  const summary = shallowRef<FansPage>()
  watch(list.latestResponse, (response) => {
    // A response without a list lacks all other fields, too. So the page keeps the earlier ones.
    if (response?.fansList) summary.value = response
  })
  return { list, summary }
}
