/** Two submissions with equal content count as the same, even if the objects aren't identical. */
export const isSameContent = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b)
