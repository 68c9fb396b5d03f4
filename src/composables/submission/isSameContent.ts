/** Whether two submissions have equal content, even if the objects aren't identical. */
export const isSameContent = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b)
