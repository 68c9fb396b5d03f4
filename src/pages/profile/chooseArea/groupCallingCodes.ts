import type { CountryCodeList, CallingCode } from '@/apis/records/login'
import { toList } from '@/utils/lists'

/** Groups the calling codes by category: first the common ones, then the other categories in the server's order. */
export function groupCallingCodes({ codeList, cyCodeList }: CountryCodeList) {
  const allCodes = toList(codeList)
  const categories = [...new Set(allCodes.map(({ category }) => category))]
  const groups = [
    { title: '常用', codes: toList(cyCodeList).map(removeCategory) },
    ...categories.map((title) => ({
      title,
      codes: allCodes.filter(({ category }) => category === title).map(removeCategory),
    })),
  ]
  return groups.filter(({ codes }) => codes.length)
}

/** The chosen country is stored without its category. */
const removeCategory = ({ countryName, countryCode }: CallingCode): CallingCode => ({ countryName, countryCode })
