type Value = string | number | boolean | null | undefined
type ListStyle = 'indices' | 'brackets' | 'repeat' | 'comma'

/** Writes a query such as `?id=1&tag[]=a&tag[]=b`. Empty and missing values are left out. */
export function queryParams(
  record: Record<string, Value | Value[]> = {},
  questionMark = true,
  listStyle: ListStyle = 'brackets',
): string {
  const pairs = Object.entries(record).flatMap(([name, value]) => {
    const key = encodeSpecialCharacters(name)
    if (Array.isArray(value)) return toListPairs(key, value.map(encodeSpecialCharacters), listStyle)
    const isEmpty = value === '' || value === null || value === undefined
    return isEmpty ? [] : [`${key}=${encodeSpecialCharacters(value)}`]
  })
  if (!pairs.length) return ''
  return (questionMark ? '?' : '') + pairs.join('&')
}

function toListPairs(key: string, values: string[], listStyle: ListStyle): string[] {
  switch (listStyle) {
    case 'indices':
      return values.map((value, index) => `${key}[${index}]=${value}`)
    case 'repeat':
      return values.map((value) => `${key}=${value}`)
    case 'comma':
      return [`${key}=${values.join(',')}`]
    default:
      return values.map((value) => `${key}[]=${value}`)
  }
}

/** Encodes only what has a meaning in a query, so that everything else stays readable. */
const encodeSpecialCharacters = (text: unknown) => String(text).replace(/[%&#+]/g, encodeURIComponent)
