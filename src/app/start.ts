/** What happens once per launch. `route` is false when the address bar has already chosen the page. */
export function start(_: { route: boolean }) {}
