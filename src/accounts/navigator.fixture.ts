import type { Navigator } from '#/shell/navigation/navigate';

interface Route {
  name: string;
  params?: object;
}

/** A navigation object that notes where it was sent: a route with its params, or a whole stack. */
export function recordMoves(): { navigation: Navigator; moves: unknown[] } {
  const moves: unknown[] = [];
  const navigation: Navigator = {
    navigate: (route, params) => void moves.push([route, params]),
    dispatch({ payload }) {
      const { routes, name, params } = payload as { routes?: Route[] } & Route;
      moves.push(routes ? routes.map((route) => route.name) : [name, params]);
    },
    canGoBack: () => true,
    goBack: () => undefined,
  };
  return { navigation, moves };
}
