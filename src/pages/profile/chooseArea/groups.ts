/*
 * Turns the two code lists into titled groups without categories on the codes, omitting empty
 * groups.
 */
import type { CountryCodeList, DiallingCode } from '@/apis/records/account'

const plain = ({ countryName, countryCode }: DiallingCode): DiallingCode => ({ countryName, countryCode })

/** The common codes first, then each category as it first appears. */
export function groupsOf({ codeList = [], cyCodeList = [] }: CountryCodeList) {
  // A `Set` keeps insertion order: categories B, A, B give B, A.
  const categories = [...new Set(codeList.map(({ category }) => category))]
  return [
    { title: '常用', codes: cyCodeList.map(plain) },
    ...categories.map((title) => ({ title, codes: codeList.filter(({ category }) => category === title).map(plain) })),
  ].filter(({ codes }) => codes.length)
}
