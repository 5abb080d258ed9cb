#pragma once

#include <fstream>
#include <map>
#include <memory>
#include <string>

#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKSlaveTurnClient.h"

/// What a player's client computes, turn by turn, in a file that the test compares with the others'.
struct Checksums {
    /// From the battlefield on.
    static void Keep(const std::string& folder) {
        const auto file = std::make_shared<std::ofstream>(folder + "/sums", std::ios::app);
        ZKGameWorld::Singleton()->watchUpdate.push_back([file](float) {
            if (ZKFixedUpdator::Singleton()->CurrentStep() == 0)
                *file << ZKFixedUpdator::Singleton()->CurrentTurn() << " " << ZKSlaveTurnClient::CheckSum()
                      << std::endl;
        });
    }
    /// The last one of each turn: who comes back computes them again.
    static std::map<int, int> Of(const std::string& folder) {
        std::map<int, int> sums;
        std::ifstream in(folder + "/sums");
        for (int turn = 0, sum = 0; in >> turn >> sum;)
            sums[turn] = sum;
        return sums;
    }
};
