import { shallowRef, watch } from 'vue'
import { getFansList } from '@/apis/growth'
import type { Fields } from '@/apis/http'
import type { FansPage } from '@/apis/records/referral'
import { useLedger } from '@/components/ledger/useLedger'
import { onReturn } from '@/navigation'

/** The user's fans. `head` is the latest response with a list: it also tells the number of fans, and whether their phones may be shown. */
export function useFans(size: number, filter: () => Fields) {
  const list = useLedger({
    size,
    filter,
    load: (page, filterFields) => getFansList({ ...filterFields, ...page }),
    getRows: (response) => response.fansList,
  })
  onReturn(list.reload)

  const summary = shallowRef<FansPage>()
  watch(list.latestResponse, (response) => {
    // A response without a list lacks the number of fans and the permission, too.
    if (response?.fansList) summary.value = response
  })
  return { list, summary }
}
