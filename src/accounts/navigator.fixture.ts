import type { Navigator } from '#/shell/navigation/navigate';

/** A navigation object that notes where it was sent: a route with its params, or a whole stack. */
export function recordMoves(): { navigation: Navigator; moves: unknown[] } {
  const moves: unknown[] = [];
  const navigation: Navigator = {
    navigate: (route, params) => void moves.push([route, params]),
    dispatch: ({ payload }) =>
      void moves.push((payload as { routes: { name: string }[] }).routes.map(({ name }) => name)),
    canGoBack: () => true,
    goBack: () => undefined,
  };
  return { navigation, moves };
}
