/** What a browser calls the page; phones show no such name. */
export function setPageTitle(_title: string): void {}
