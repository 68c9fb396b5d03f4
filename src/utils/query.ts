type Value = string | number | boolean | null | undefined
type ListStyle = 'indices' | 'brackets' | 'repeat' | 'comma'

/** Only what would end a value or change its reading is encoded; everything else stays readable. */
const safe = (text: unknown) => String(text).replace(/[%&#+]/g, encodeURIComponent)

/** `?id=1&tag[]=a&tag[]=b`; empty and missing values are left out. */
export function queryParams(
  record: Record<string, Value | Value[]> = {},
  questionMark = true,
  listStyle: ListStyle = 'brackets',
): string {
  const parts = Object.entries(record).flatMap(([name, value]) => {
    const key = safe(name)
    if (Array.isArray(value)) return listParts(key, value.map(safe), listStyle)
    return value === '' || value === null || value === undefined ? [] : [`${key}=${safe(value)}`]
  })
  return parts.length ? (questionMark ? '?' : '') + parts.join('&') : ''
}

function listParts(key: string, values: string[], listStyle: ListStyle): string[] {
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
